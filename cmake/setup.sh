# Sourced by ./play and ./test: installs what is missing and builds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages=(g++ cmake ninja-build pkg-config ccache mold libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libbullet-dev
    librecast-dev libglm-dev libfreetype-dev libharfbuzz-dev libyaml-dev nlohmann-json3-dev libopenal-dev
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
        echo "Building: the first time this takes some minutes."
        cmake --preset "$preset" >/dev/null
    fi
    cmake --build "build/$preset" ${*:+--target "$@"} -- --quiet
}

# Where people can walk in each scene takes a phone half a minute to find out: the game comes with it. What has changed
# since is found out at the first visit.
make_ground() {
    local made=assets/ground scratch scene
    [ ! -d "$made" ] || [ -n "$(find assets/scenes engine/navigation -newer "$made" -print -quit)" ] || return 0
    rm -rf "$made"  # what is known wouldn't be found out again
    scratch=$(mktemp -d)
    {
        printf '%s\n' "wait scene Loading 5" "tap 同意" "wait 1" "tap 同意" "wait scene Lobby 20"
        for scene in $(grep -l "NavMesh:" assets/scenes/*_*.yaml); do
            scene=$(basename "$scene" .yaml)
            printf '%s\n' "visit $scene" "wait scene $scene 60" "wait match.state Start 60"
        done
        for scene in $(grep -l "Mantlets:" assets/scenes/*_*.yaml); do  # in war there is more in the way
            scene=$(basename "$scene" .yaml)
            printf '%s\n' "battle $scene" "wait scene World 5" "wait scene $scene 60" "wait match.state Start 60"
        done
    } >"$scratch/visits"
    if build/release/brakken --headless --seed 1 --data "$scratch" --play "$scratch/visits" >/dev/null; then
        cp -r "$scratch/ground" "$made"
    fi
    rm -rf "$scratch"
}
