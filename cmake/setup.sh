# Sourced by ./play and ./test: installs what is missing and builds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages=(g++ cmake ninja-build pkg-config ccache mold libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libbullet-dev
    librecast-dev libglm-dev libfreetype-dev libharfbuzz-dev libyaml-cpp-dev nlohmann-json3-dev libopenal-dev
    libsqlite3-dev libpng-dev zlib1g-dev libgtest-dev libbenchmark-dev fonts-wqy-microhei)

install_missing() {
    local missing=()
    local known
    known=$(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "${packages[@]}" 2>/dev/null || true)
    for package in "${packages[@]}"; do
        grep -q "^$package installed$" <<<"$known" || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing: ${missing[*]}"
    local rights=()
    if [ "$(id -u)" -ne 0 ]; then
        echo "This needs administrator rights."
        rights=(sudo)
    fi
    "${rights[@]}" env DEBIAN_FRONTEND=noninteractive apt-get update -qq
    "${rights[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET [TARGET...]
build() {
    local preset=$1
    shift
    export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1
    if [ ! -f "build/$preset/build.ninja" ]; then
        cmake --preset "$preset" >/dev/null
    fi
    cmake --build "build/$preset" ${*:+--target "$@"} -- --quiet
}
