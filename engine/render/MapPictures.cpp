/*
 * Finds a map's picture again by a number reckoned from the meshes and instances in its draw list,
 * which is part of the file's name. Read copies such a file into the texture, or returns false and
 * leaves the texture as it was. Keep takes a drawn picture and writes it in the background. Both
 * do nothing while SetFolder has named no folder.
 */
#include "engine/render/MapPictures.h"

#include "engine/platform/Parallel.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"

#include <cstdio>
#include <cstring>
#include <filesystem>

#include <GLES3/gl3.h>
#include <png.h>

namespace brakken {

namespace {

namespace fs = std::filesystem;

// Every stamp starts from it, so a new number makes all files kept so far miss.
constexpr uint64_t kVersion = 2;  // one more whenever the same things come to look different

std::string& Folder() {
    static std::string folder;
    return folder;
}

uint64_t Digest(const void* data, size_t bytes) {
    const auto* at = static_cast<const unsigned char*>(data);
    uint64_t sum = bytes;
    // Takes whole words of 8 bytes; a shorter rest would go uncounted. Vertices have 24 bytes and
    // instances 80, so none is left.
    for (; bytes >= 8; bytes -= 8, at += 8) {
        uint64_t word;
        std::memcpy(&word, at, 8);
        sum = (sum ^ word) * 0x9E3779B97F4A7C15u;
        sum ^= sum >> 32;
    }
    return sum;
}

// Whatever order they are drawn in.
uint64_t StampOf(const DrawList& list) {
    uint64_t stamp = kVersion;
    for (const Batch* batch : list.Batches()) {
        const auto& vertices = batch->m_pMesh->m_pVertices;
        const uint64_t mesh = Digest(vertices.data(), vertices.size() * sizeof(Vertex)) + batch->m_pMesh->Triangles();
        for (const Instance& instance : batch->m_pSeen) {
            // A sum doesn't depend on order, and the mesh's number ties each instance to its
            // shape. The bytes are taken as they lie, so even unused fields need a fixed value.
            stamp += (Digest(&instance, sizeof instance) ^ mesh) * 0x9E3779B97F4A7C15u;
        }
    }
    return stamp;
}

// A scene has one picture, the latest.
fs::path PathOf(const std::string& scene, uint64_t stamp) {
    char name[32];
    std::snprintf(name, sizeof name, "-%016llx.png", static_cast<unsigned long long>(stamp));
    return fs::path(Folder()) / (scene + name);
}

}  // namespace

void MapPictures::SetFolder(std::string folder) {
    Folder() = std::move(folder);
}

bool MapPictures::Read(const DrawList& list, const RenderTexture& into) {
    if (Folder().empty()) return false;
    const fs::path path = PathOf(World::ActiveScene().Name(), StampOf(list));
    std::error_code error;
    if (!fs::exists(path, error)) return false;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, path.c_str())) return false;
    image.format = PNG_FORMAT_RGBA;
    const Int2 size(static_cast<int>(image.width), static_cast<int>(image.height));
    std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
    // 256 pixels give -1024; the minus makes libpng fill the buffer from its end.
    const int row = -size.x * 4;  // the lowest row comes first
    if (size != into.Size() || !png_image_finish_read(&image, nullptr, pixels.data(), row, nullptr)) {
        png_image_free(&image);
        return false;
    }
    glBindTexture(GL_TEXTURE_2D, into.Texture());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    into.Refresh();
    return true;
}

void MapPictures::Keep(const DrawList& list, const RenderTexture& picture) {
    if (Folder().empty()) return;
    const std::string scene = World::ActiveScene().Name();
    // Pixels and stamp are taken here, on the calling thread, so the task needs neither the list
    // nor the graphics library.
    RunInBackground([pixels = picture.ReadPixels(), size = picture.Size(), scene, path = PathOf(scene, StampOf(list))] {
        std::error_code error;
        fs::create_directories(path.parent_path(), error);
        std::vector<fs::path> older;
        for (const auto& entry : fs::directory_iterator(path.parent_path(), error)) {
            if (entry.path().filename().string().starts_with(scene + "-")) older.push_back(entry.path());
        }
        for (const fs::path& old : older) fs::remove(old, error);
        // Written beside and then renamed, so Read never finds half a picture under the real name.
        const fs::path unfinished = path.string() + ".new";
        if (WritePng(unfinished, size, pixels.data())) return fs::rename(unfinished, path, error);
        fs::remove(unfinished, error);  // a full disk needs the room
    });
}

}  // namespace brakken
