// Building the mesh of a scene, keeping it in a file, and bringing it up to date where the scene changes.
#include "engine/navigation/NavigationState.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Object.h"
#include "engine/scene/Templates.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <utility>

#include <DetourAlloc.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <zlib.h>

namespace brakken {

namespace {

// A polygon reference of 32 bits holds 13 bits for the tile, 9 for the polygon and 10 for the
// salt, and Detour refuses a mesh that leaves fewer than 10 for the last.
constexpr int kMostTiles = 8192;    // with that many, each may hold 512 polygons
constexpr double kRest = 0.15;      // seconds that a changed place must be left alone before it is built anew
constexpr double kLongestWait = 2;  // seconds, when something there never stops moving
constexpr int kMostAtOnce = 8;      // tiles built in the background
constexpr size_t kKeptFiles = 30;
constexpr int kMostNodes = 32768;     // fewer would cut off far ways
constexpr uint32_t kFileVersion = 2;  // goes up with every change of how tiles are built

NavBlock MakeBlock(std::span<const Triangle> triangles) {
    NavBlock block;
    for (const Triangle& triangle : triangles) {
        for (const Vec3& point : {triangle.a, triangle.b, triangle.c}) block.m_Bounds.Add(point);
        // A plane is kept as its normal and the triangle's offset along it. A triangle with a zero
        // normal has no plane, but its points still count for the bounds.
        const Vec3 normal = triangle.Normal();
        if (normal != Vec3(0)) block.m_vPlanes.emplace_back(normal, glm::dot(normal, triangle.a));
    }
    return block;
}

bool AddTile(dtNavMesh& mesh, std::span<const unsigned char> data) {
    // The mesh takes the copy over and frees it with dtFree, so it must come from dtAlloc. If the
    // tile is refused it still belongs to this function and is freed below.
    auto* copy = static_cast<unsigned char*>(dtAlloc(data.size(), DT_ALLOC_PERM));
    std::ranges::copy(data, copy);
    if (dtStatusSucceed(mesh.addTile(copy, static_cast<int>(data.size()), DT_TILE_FREE_DATA, 0, nullptr))) return true;
    dtFree(copy);
    return false;
}

struct FreeMesh {
    void operator()(dtNavMesh* mesh) const { dtFreeNavMesh(mesh); }
};
using MeshPointer = std::unique_ptr<dtNavMesh, FreeMesh>;

// Meshes that no scene has just now, by their stamps: workers read that of the scene to come, and that of a large land
// stays while one is elsewhere.
struct MeshShelf {
    static constexpr int kLarge = 1000;  // tiles
    std::mutex m_Lock;
    std::map<uint64_t, MeshPointer> m_pMeshes;

    bool Has(uint64_t stamp) {
        const std::lock_guard lock(m_Lock);
        return m_pMeshes.contains(stamp);
    }
    void Add(uint64_t stamp, MeshPointer mesh) {
        const std::lock_guard lock(m_Lock);
        m_pMeshes[stamp] = std::move(mesh);
    }
    MeshPointer Take(uint64_t stamp) {
        const std::lock_guard lock(m_Lock);
        // For an unknown stamp this makes an empty entry and gives null; the next line sweeps such
        // entries out. It also drops all meshes under 1000 tiles, since those read ahead have
        // served once a scene takes its own.
        MeshPointer taken = std::move(m_pMeshes[stamp]);
        std::erase_if(m_pMeshes, [](const auto& mesh) { return !mesh.second || mesh.second->getMaxTiles() < kLarge; });
        return taken;
    }
};
MeshShelf& Shelf() {
    static MeshShelf shelf;
    return shelf;
}

// Goes to the file byte for byte, so a change of its fields needs a new kFileVersion, or old files
// would be misread.
struct FileHeader {
    uint32_t m_iVersion;
    uint32_t m_iSize, m_iPackedSize, m_iSum;  // of the packed bytes
    uint64_t m_iStamp;
    dtNavMeshParams m_Params;
};

}  // namespace

NavTileInput Navigation::State::Gather(int x, int z) const {
    NavTileInput input{x, z, {}, {}, {}};
    const Box bounds = m_Grid.BoundsOf(x, z);
    std::vector<const Collider*> standing;
    // Layers, obstacles and links are kept only with the mesh for people; the grid is that of the
    // mesh being built.
    const State& shared = Get();
    Physics::FindStanding(bounds, shared.m_iLayers, standing);
    for (const Collider* collider : standing) {
        const Solid& shape = collider->PlacedSolid();
        const size_t first = input.m_Triangles.size();
        shape.Collect(bounds, input.m_Triangles);
        // The ground inside a wall has room above it, too.
        if (!shape.m_bIsSkin) input.m_Blocks.push_back(MakeBlock(std::span(input.m_Triangles).subspan(first)));
    }
    for (const NavObstacle* obstacle : shared.m_pObstacles) {
        // An obstacle becomes a block but adds nothing to m_Triangles, unlike a collider, which
        // gives its triangles and, unless it is a skin, a block as well.
        const Solid shape = obstacle->Place();
        if (!shape.m_Bounds.Overlaps(bounds)) continue;
        std::vector<Triangle> triangles;
        shape.Collect(bounds, triangles);
        input.m_Blocks.push_back(MakeBlock(triangles));
    }
    const Vec3 corner = m_Grid.m_vOrigin;
    for (const NavLink* link : shared.m_pLinks) {
        const NavConnection connection = link->Place();
        const Vec3 from = (connection.m_vStart - corner) / m_Grid.TileSize();
        // A link belongs to the one tile in which it starts, even if it ends in another, so it is
        // not added twice. Rounding down before the cast keeps a start at -0.5 tiles out of tile
        // 0, where the cast alone would put it.
        if (static_cast<int>(std::floor(from.x)) != x || static_cast<int>(std::floor(from.z)) != z) continue;
        input.m_Connections.push_back(connection);
    }
    return input;
}

void Navigation::State::Place(int x, int z, const std::vector<unsigned char>& data) {
    // Agents compare this count with the one they saw last, and check their path when it differs.
    ++m_iChanges;
    m_bIslandsKnown = false;
    // The place must be empty before a new tile can be added there. Empty data means that nothing
    // is walkable, and the place stays empty.
    if (const dtTileRef old = m_pMesh->getTileRefAt(x, z, 0)) m_pMesh->removeTile(old, nullptr, nullptr);
    if (!data.empty() && !AddTile(*m_pMesh, data)) Log::Error("A part of the walkable ground could not be added");
}

void Navigation::Clear() {
    // Agents let go first, as their corridors hold polygons of the meshes that go away below.
    for (NavAgent* agent : Get().m_pAgents) agent->Leave();
    for (State* s : {&Get(), &Get(true)}) {
        s->m_pWaiting.clear();
        s->m_bSearching = false;
        MeshPointer mesh(s->m_pMesh);
        // Only a mesh whose tiles still have their first stamps is what its stamp says; one that
        // was changed in play is freed at the end of this turn, as is a small one.
        if (mesh && s->m_iStamp && mesh->getMaxTiles() >= MeshShelf::kLarge && s->m_iStamps == s->m_iFirstStamps)
            Shelf().Add(s->m_iStamp, std::move(mesh));
        s->m_iStamp = 0;
        s->m_pMesh = nullptr;
        s->m_Changed.clear();
        // Results of background work that began earlier carry the old number and are dropped when
        // they arrive.
        ++s->m_iBuild;
    }
}

void Navigation::Build(LayerMask layers, float cell) {
    Clear();
    State& s = Get();
    s.m_iLayers = layers;
    // Starts from a fresh grid, because LayOut may have doubled the cells of a tile for the scene
    // before.
    s.m_Grid = NavGrid{.m_fCell = cell};
    BuildMesh(s);
    // Only the mesh for people is built here; the one for vehicles is merely marked as wanted if
    // some agent is wide enough.
    Get(true).m_bWanted = std::ranges::any_of(s.m_pAgents, &NavAgent::IsWide);
}

bool Navigation::LayOut(State& s) {
    std::vector<const Collider*> standing;
    Physics::FindStanding({Vec3(-1e6f), Vec3(1e6f)}, Get().m_iLayers, standing);
    if (standing.empty()) return false;
    // The ground says how far the mesh goes; without one everything that stands there does.
    Box bounds, ground;
    for (const Collider* collider : standing) {
        bounds.Add(collider->Bounds());
        if (dynamic_cast<const GroundCollider*>(collider)) ground.Add(collider->Bounds());
    }
    // Holds only if some ground was added and has a width.
    if (ground.m_vMin.x < ground.m_vMax.x) bounds = ground;

    s.m_Grid.m_vOrigin = {bounds.m_vMin.x, 0, bounds.m_vMin.z};
    const Vec3 size = bounds.Size();
    // Doubles the cells of a tile until the count fits. Land of 8000 by 8000 m in tiles of 64 m
    // would need 125 x 125 = 15625; with 128 m it is 63 x 63 = 3969. The doubling stands behind
    // the &&, so it happens only when there are too many.
    do {
        s.m_Grid.m_vTiles = {static_cast<int>(std::ceil(size.x / s.m_Grid.TileSize())),
                             static_cast<int>(std::ceil(size.z / s.m_Grid.TileSize()))};
    } while (s.m_Grid.m_vTiles.x * s.m_Grid.m_vTiles.y > kMostTiles && (s.m_Grid.m_iCells *= 2));
    const Int2 tiles = s.m_Grid.m_vTiles;
    const auto count = static_cast<size_t>(tiles.x * tiles.y);

    dtNavMeshParams params{};
    std::copy_n(&s.m_Grid.m_vOrigin.x, 3, params.orig);
    params.tileWidth = params.tileHeight = s.m_Grid.TileSize();
    params.maxTiles = static_cast<int>(count);
    params.maxPolys = 512;
    s.m_pMesh = dtAllocNavMesh();
    if (dtStatusFailed(s.m_pMesh->init(&params)) || dtStatusFailed(s.m_pQuery->init(s.m_pMesh, kMostNodes)) ||
        dtStatusFailed(s.m_pPlanner->init(s.m_pMesh, kMostNodes))) {
        Clear();
        Log::Error("The walkable ground is too large");
        return false;
    }
    s.m_iStamps.assign(count, 0);
    s.m_bWhole = s.m_bIslandsKnown = false;
    return true;
}

void Navigation::BuildAside(State& s) {
    if (!LayOut(s)) return;
    // Marks each tile as changed 2 seconds before time zero, so RebuildChanged need not wait for
    // any of them to come to rest. The mesh starts empty and fills while the game runs.
    for (size_t i = 0; i < s.m_iStamps.size(); ++i) s.m_Changed.emplace(i, State::Change{-kLongestWait, -kLongestWait});
}

void Navigation::BuildMesh(State& s) {
    if (!LayOut(s)) return;
    s.m_bWhole = true;
    const Int2 tiles = s.m_Grid.m_vTiles;
    const size_t count = s.m_iStamps.size();
    // Read once here, so that no thread has to bring them up to date.
    for (const NavObstacle* obstacle : Get().m_pObstacles) obstacle->GetTransform().Position();
    for (const NavLink* link : Get().m_pLinks) link->GetTransform().Position();
    // Each tile is read again when it is built: all that stands on a large map is too much to hold at once.
    const auto gather = [&](size_t i) {
        return s.Gather(static_cast<int>(i) % tiles.x, static_cast<int>(i) / tiles.x);
    };
    // The stamps come first, because a mesh with the same ones may be on the shelf or in a file,
    // and then nothing has to be built.
    ParallelFor(count, 8, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) s.m_iStamps[i] = gather(i).Stamp();
    });
    // Kept for Clear, which compares them to see whether the mesh is still as it was built.
    s.m_iFirstStamps = s.m_iStamps;
    // The radius goes in, so that the meshes for people and for vehicles do not pass for each
    // other in the same scene. Multiplying after each part makes the order of the tiles count as
    // well.
    uint64_t stamp = kFileVersion + static_cast<uint64_t>(s.m_Grid.m_iRadius) - 1;
    for (const uint64_t part : s.m_iStamps) stamp = (stamp ^ part) * 0x9e3779b97f4a7c15ull;
    s.m_iStamp = stamp;
    if (s.LoadMesh(stamp)) return;

    std::vector<std::vector<unsigned char>> data(count);
    ParallelFor(count, 1, [&](size_t begin, size_t end) {
        // Each turn writes only its own element, so no lock is needed. The tiles are added
        // afterwards on one thread, as the mesh cannot be changed by several at once.
        for (size_t i = begin; i < end; ++i) data[i] = BuildNavTile(s.m_Grid, gather(i));
    });
    for (size_t i = 0; i < count; ++i) {
        s.Place(static_cast<int>(i) % tiles.x, static_cast<int>(i) / tiles.x, data[i]);
    }
    // Comes before saving, so that a mesh read from a file needs no such pass; LoadMesh relies on
    // that.
    s.LeaveOutIslands();
    s.SaveMesh(stamp);
}

// Files. Whatever is wrong with one, the mesh is built instead.

namespace {

std::string NameOf(const std::string& scene, uint64_t stamp) {
    char name[32];
    // A scene "town" with the stamp 255 gives "town-00000000000000ff.mesh". ReadAhead finds the
    // files of a scene by the part up to the dash.
    std::snprintf(name, sizeof name, "-%016llx.mesh", static_cast<unsigned long long>(stamp));
    return scene + name;
}

std::filesystem::path FolderOfGame() {
    return AssetFolder() + "/ground";  // what it came with
}

MeshPointer ReadMesh(const std::filesystem::path& path, FileHeader& header) {
    std::ifstream file(path, std::ios::binary);
    constexpr uint32_t kMostBytes = 1u << 30;
    // The sizes are checked before memory is taken for them. A mesh that is already on the shelf
    // is not read a second time.
    if (!file.read(reinterpret_cast<char*>(&header), sizeof header) || header.m_iVersion != kFileVersion ||
        header.m_iSize > kMostBytes || header.m_iPackedSize > kMostBytes || header.m_Params.maxTiles < 1 ||
        header.m_Params.maxTiles > kMostTiles || Shelf().Has(header.m_iStamp)) {
        return nullptr;
    }
    std::vector<unsigned char> packed(header.m_iPackedSize), bytes(header.m_iSize);
    if (!file.read(reinterpret_cast<char*>(packed.data()), header.m_iPackedSize)) return nullptr;
    uLongf size = header.m_iSize;
    // The sum is of the packed bytes, so damage shows before they are unpacked; the unpacked size
    // must then match exactly.
    if (crc32(0, packed.data(), header.m_iPackedSize) != header.m_iSum ||
        uncompress(bytes.data(), &size, packed.data(), header.m_iPackedSize) != Z_OK || size != header.m_iSize) {
        return nullptr;
    }
    MeshPointer mesh(dtAllocNavMesh());
    if (dtStatusFailed(mesh->init(&header.m_Params))) return nullptr;
    // The bytes are a row of tiles, each with its length of four bytes in front. The length is
    // compared with what is left, not added to the position, so a huge value cannot wrap round.
    // One bad tile gives up the whole mesh, which its pointer frees.
    for (size_t at = 0; at < bytes.size();) {
        uint32_t length = 0;
        if (at + sizeof length > bytes.size()) return nullptr;
        std::memcpy(&length, &bytes[at], sizeof length);
        at += sizeof length;
        if (length > bytes.size() - at || !AddTile(*mesh, std::span(bytes).subspan(at, length))) return nullptr;
        at += length;
    }
    return mesh;
}

}  // namespace

void Navigation::ReadAhead(const std::string& scene) {
    constexpr size_t kMost = 3;  // a town looks different in war
    namespace fs = std::filesystem;
    std::vector<std::pair<fs::file_time_type, fs::path>> found;
    for (const fs::path& folder : {fs::path(Get().m_sCacheFolder), FolderOfGame()}) {
        // With an error code a folder that does not exist is simply an empty one.
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(folder, error)) {
            if (entry.path().filename().string().starts_with(scene + "-"))
                found.emplace_back(entry.last_write_time(error), entry.path());
        }
    }
    // Sorted from behind, so the newest files come first and only those are read.
    std::sort(found.rbegin(), found.rend());
    for (size_t i = 0; i < std::min(found.size(), kMost); ++i) {
        FileHeader header{};
        if (MeshPointer mesh = ReadMesh(found[i].second, header)) Shelf().Add(header.m_iStamp, std::move(mesh));
    }
}

bool Navigation::State::LoadMesh(uint64_t stamp) {
    // The shelf comes first, as it spares reading the file. Without a cache folder it is the only
    // place looked in.
    MeshPointer mesh = Shelf().Take(stamp);
    const std::string &folder = Get().m_sCacheFolder, name = NameOf(World::ActiveScene().Name(), stamp);
    if (!mesh && !folder.empty()) {
        FileHeader header{};
        const std::filesystem::path own = std::filesystem::path(folder) / name;
        // A file in the player's own folder goes before the one that came with the game.
        mesh = ReadMesh(std::filesystem::exists(own) ? own : FolderOfGame() / name, header);
        // The name alone is not enough: the stamp inside must fit too. It stays 0 in the header if
        // nothing could be read.
        if (header.m_iStamp != stamp) mesh = nullptr;
    }
    // The mesh laid out by LayOut serves as the measure: origin, tile size and limits must be the
    // same, or the tiles would lie elsewhere than the grid says.
    if (!mesh || std::memcmp(mesh->getParams(), m_pMesh->getParams(), sizeof(dtNavMeshParams)) != 0) return false;
    dtFreeNavMesh(std::exchange(m_pMesh, mesh.release()));
    // Both queries still point to the mesh just freed, so they must be set up again before anybody
    // searches.
    m_pQuery->init(m_pMesh, kMostNodes);
    m_pPlanner->init(m_pMesh, kMostNodes);
    ++m_iChanges;  // whoever waits for ground looks again
    m_bIslandsKnown = true;
    return true;
}

void Navigation::State::SaveMesh(uint64_t stamp) const {
    const std::string& cacheFolder = Get().m_sCacheFolder;
    if (cacheFolder.empty()) return;
    std::vector<unsigned char> bytes;
    const dtNavMesh& mesh = *m_pMesh;
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile* tile = mesh.getTile(i);
        // A slot without a header holds no tile.
        if (!tile->header) continue;
        const auto length = static_cast<uint32_t>(tile->dataSize);
        const auto* lengthBytes = reinterpret_cast<const unsigned char*>(&length);
        bytes.insert(bytes.end(), lengthBytes, lengthBytes + sizeof length);
        bytes.insert(bytes.end(), tile->data, tile->data + length);
    }
    // The tiles are copied before this, and all else the worker needs is captured by value,
    // because the mesh may change or go while the file is written.
    RunInBackground([bytes = std::move(bytes), folder = cacheFolder, stamp, params = *mesh.getParams(),
                     name = NameOf(World::ActiveScene().Name(), stamp)] {
        namespace fs = std::filesystem;
        uLongf size = compressBound(bytes.size());
        std::vector<unsigned char> packed(size);
        compress2(packed.data(), &size, bytes.data(), bytes.size(), 3);
        // compress2 has set size to what it really used; the buffer itself is as large as the
        // worst case, so only its first size bytes are summed and written.
        const FileHeader header{kFileVersion,
                                static_cast<uint32_t>(bytes.size()),
                                static_cast<uint32_t>(size),
                                static_cast<uint32_t>(crc32(0, packed.data(), static_cast<uInt>(size))),
                                stamp,
                                params};
        std::error_code error;
        fs::create_directories(folder, error);
        // Written under another name and renamed when complete, so a run that breaks off leaves no
        // half file under the name that LoadMesh opens.
        const fs::path path = fs::path(folder) / name, unfinished = path.string() + ".new";
        {
            std::ofstream file(unfinished, std::ios::binary);
            file.write(reinterpret_cast<const char*>(&header), sizeof header);
            file.write(reinterpret_cast<const char*>(packed.data()), static_cast<std::streamsize>(size));
            if (!file.flush()) {
                fs::remove(unfinished, error);  // a full disk needs the room
                return Log::Warning("The walkable ground could not be kept in " + path.string());
            }
        }
        fs::rename(unfinished, path, error);

        std::vector<std::pair<fs::file_time_type, fs::path>> kept;
        for (const auto& entry : fs::directory_iterator(folder, error)) {
            if (entry.path().extension() == ".mesh") kept.emplace_back(entry.last_write_time(error), entry.path());
        }
        // Newest first, so what lies beyond the first 30 is the oldest. This counts the files of
        // all scenes together.
        std::sort(kept.rbegin(), kept.rend());
        for (size_t i = kKeptFiles; i < kept.size(); ++i) fs::remove(kept[i].second, error);
    });
}

// Changes.

void Navigation::MarkChanged(const Box& box) {
    Get().MarkChanged(box);
    Get(true).MarkChanged(box);
}

void Navigation::State::MarkChanged(const Box& box) {
    if (!m_pMesh) return;
    const float size = m_Grid.TileSize();
    // The bounds of a tile reach out beyond it by this much, so a change just outside a tile still
    // bears on how it is built.
    const float rim = m_Grid.m_vOrigin.x - m_Grid.BoundsOf(0, 0).m_vMin.x;
    // Gives -1 or count for what lies outside the grid. With 10 tiles, a box beyond the far end
    // begins at 10 while the last index is cut to 9, so the loops below do not run.
    const auto tile = [size](float value, float origin, int count) {
        return std::clamp(static_cast<int>(std::floor((value - origin) / size)), -1, count);
    };
    const Vec3 &origin = m_Grid.m_vOrigin, &low = box.m_vMin, &high = box.m_vMax;
    const Int2 count = m_Grid.m_vTiles;
    const int lastX = std::min(tile(high.x + rim, origin.x, count.x), count.x - 1);
    const int lastZ = std::min(tile(high.z + rim, origin.z, count.y), count.y - 1);
    for (int z = std::max(tile(low.z - rim, origin.z, count.y), 0); z <= lastZ; ++z) {
        for (int x = std::max(tile(low.x - rim, origin.x, count.x), 0); x <= lastX; ++x) {
            const double now = Time::UnscaledNow();
            // The first time stays as it was and only the last one moves on. RebuildChanged needs
            // both: one for the rest, the other for the longest wait.
            m_Changed.try_emplace(m_Grid.IndexOf(x, z), Change{now, now}).first->second.m_fLast = now;
        }
    }
}

bool Navigation::IsUpToDate() {
    return Get().IsUpToDate() && Get(true).IsUpToDate();
}

void Navigation::RebuildChanged(State& s) {
    // Waits until no tile is outstanding, since one still to come could join two parts of the
    // mesh.
    if (s.m_pMesh && !s.m_bIslandsKnown && s.IsUpToDate()) {
        if (!std::exchange(s.m_bWhole, true)) s.m_iFirstStamps = s.m_iStamps;
        s.LeaveOutIslands();
    }
    for (auto at = s.m_Changed.begin(); at != s.m_Changed.end() && s.m_iRunning < kMostAtOnce;) {
        const double now = Time::UnscaledNow();
        // Something that moves all the time renews m_fLast in each frame and would never come to
        // rest, so its tiles are built 2 seconds after the first change anyway.
        if (now - at->second.m_fLast < kRest && now - at->second.m_fFirst < kLongestWait) {
            ++at;
            continue;
        }
        const size_t index = at->first;
        // Taken out before the building starts, so that a change during it makes a new entry and
        // is built in its turn.
        at = s.m_Changed.erase(at);
        const auto width = static_cast<size_t>(s.m_Grid.m_vTiles.x);
        NavTileInput input = s.Gather(static_cast<int>(index % width), static_cast<int>(index / width));
        const uint64_t stamp = input.Stamp();
        if (stamp == s.m_iStamps[index]) continue;  // things that do not matter, or the same ones again
        // Set before the tile is ready: the result is placed only if this is still the stamp when
        // it arrives.
        s.m_iStamps[index] = stamp;
        if (Time::AreFramesFixed()) {  // a repeatable run cannot wait for other threads
            // Built and placed right here, one tile for each call, so that the frame in which it
            // appears does not depend on the speed of threads.
            s.Place(input.m_iX, input.m_iZ, BuildNavTile(s.m_Grid, input));
            return;
        }
        ++s.m_iRunning;
        // The input and the grid go along as copies of their own, since the state may change
        // meanwhile; the worker hands s on but does not read it.
        RunInBackground([&s, input = std::move(input), grid = s.m_Grid, build = s.m_iBuild, index, stamp] {
            auto data = std::make_shared<std::vector<unsigned char>>(BuildNavTile(grid, input));
            // Agents and queries use the mesh on the main thread, so the tile is put in there.
            World::RunOnMainThread([&s, data, build, index, stamp, x = input.m_iX, z = input.m_iZ] {
                // Counted before the result is looked at, because one that is dropped must give
                // its place among the eight back too. The build number tells a mesh that Clear has
                // replaced, the stamp a tile that has changed again.
                --s.m_iRunning;
                // A later change of the same tile may have been quicker.
                if (s.m_iBuild == build && s.m_iStamps[index] == stamp) s.Place(x, z, *data);
            });
        });
    }
}

}  // namespace brakken
