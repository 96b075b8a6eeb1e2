/*
 * Turns names into pictures and pictures into spots of the atlas. A new name gets a Record and its
 * index as id, so copies and comparisons handle only a number. Paint looks for the wanted size
 * among those already drawn, then takes pixels given by Add or read from a file, then asks the
 * first painter whose prefix fits. What it drew holds for one generation of the atlas and is drawn
 * anew after that, when somebody asks. TakeTurn limits how much is drawn in a frame.
 */
#include "engine/ui/Picture.h"

#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Look.h"
#include "engine/ui/Shapes.h"
#include "engine/ui/Signs.h"

#include <algorithm>
#include <deque>
#include <filesystem>
#include <map>
#include <utility>

#include <png.h>

namespace brakken {

namespace {

struct Pixels {
    Int2 m_vSize{0};
    std::vector<uint8_t> m_pRgba;
};

struct Record {
    std::string m_sName;
    Picture::EKind m_eKind = Picture::EKind::None;
    const Look* m_pLook = nullptr;
    Pixels m_Pixels;  // of ready pictures
    bool m_bIsRead = false;
    std::map<std::pair<int, int>, Spot> m_pDrawn;
    uint32_t m_iGeneration = 0;
};

struct PainterOf {
    std::string m_sPrefix;
    Picture::Painter m_pPaint;
};

std::deque<Record>& Records() {
    static std::deque<Record> records(1);  // entries keep their places; the first is no picture
    return records;
}
std::vector<PainterOf>& Painters() {
    static std::vector<PainterOf> painters;
    return painters;
}

// Whether one more may be drawn in this frame.
bool TakeTurn() {
    constexpr int kInFrame = 2;
    static int64_t frame = -1;
    static int drawn = 0;
    // exchange stores the new frame and hands back the old one, so the count starts again in a new
    // frame. The third call in a frame gets false.
    if (std::exchange(frame, Time::Frame()) != Time::Frame()) drawn = 0;
    return drawn++ < kInFrame;
}

// Looks come before shapes and signs of the same name. Other names count as painted only with a
// slash; without one they are None, which makes reading a field of content fail.
Picture::EKind KindOf(std::string_view name) {
    if (FindLook(name)) return Picture::EKind::Look;
    if (IsShape(name)) return Picture::EKind::Shape;
    if (IsSign(name)) return Picture::EKind::Sign;
    return name.find('/') == std::string_view::npos ? Picture::EKind::None : Picture::EKind::Painted;
}

Pixels ReadPng(const std::string& path) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    Pixels pixels;
    if (!png_image_begin_read_from_file(&image, path.c_str())) {
        Log::Error("The picture " + path + " cannot be read: " + image.message);
        return pixels;
    }
    // Has to come before PNG_IMAGE_SIZE, which reckons with the bytes of this format.
    image.format = PNG_FORMAT_RGBA;
    pixels.m_vSize = {static_cast<int>(image.width), static_cast<int>(image.height)};
    pixels.m_pRgba.resize(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.m_pRgba.data(), 0, nullptr)) pixels = {};
    return pixels;
}

// Pixels of a picture for each that is wanted, so that its middle covers them all.
float StepIn(const Pixels& from, Int2 size) {
    // For 200 x 100 wanted at 50 x 50 the ratios are 4 and 2; the smaller, 2, uses the middle 100
    // x 100. Below 1 the picture is too small.
    const Vec2 ratio = Vec2(from.m_vSize) / Vec2(size);
    return std::min(ratio.x, ratio.y);
}

// The graphics card enlarges what is too small: a whole screen of it would hold up a frame and fill a page. Its rim
// stays out, where neighbours would shine in.
Spot AddSmall(const Pixels& picture, Int2 size) {
    Spot spot = Atlas::Add(picture.m_vSize, picture.m_pRgba.data());
    if (spot.IsEmpty()) return spot;
    // 256 x 128 wanted at 64 x 64 gives a step of 0.25 and would show 64 x 32; leaving out the rim
    // makes it 62 x 32, and the place moves by 1 and 16.
    const Int2 shown = glm::clamp(Int2(Vec2(size) * StepIn(picture, size)), Int2(1), picture.m_vSize - 2);
    spot.m_vPlace += (picture.m_vSize - shown) / 2;
    spot.m_vSize = shown;
    return spot;
}

// The middle of a picture, made smaller.
std::vector<uint8_t> Scale(const Pixels& from, Int2 size) {
    const float step = StepIn(from, size);
    const Vec2 start = (Vec2(from.m_vSize) - Vec2(size) * step) * 0.5f;
    std::vector<uint8_t> result(static_cast<size_t>(size.x * size.y) * 4);
    const auto at = [&](int x, int y) {
        const Int2 place = glm::clamp(Int2(x, y), Int2(0), from.m_vSize - 1);
        return from.m_pRgba.data() + static_cast<size_t>(place.y * from.m_vSize.x + place.x) * 4;
    };
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            // The mean of all pixels that fall into this one.
            const Int2 low(start + Vec2(x, y) * step),
                high = glm::max(Int2(start + (Vec2(x, y) + 1.0f) * step), low + 1);
            int sum[4] = {}, count = 0;
            for (int v = low.y; v < high.y; ++v) {
                for (int u = low.x; u < high.x; ++u, ++count) {
                    for (int channel = 0; channel < 4; ++channel) sum[channel] += at(u, v)[channel];
                }
            }
            uint8_t* pixel = result.data() + static_cast<size_t>(y * size.x + x) * 4;
            for (int channel = 0; channel < 4; ++channel) pixel[channel] = static_cast<uint8_t>(sum[channel] / count);
        }
    }
    return result;
}

}  // namespace

// An unknown name gets a record too, so asking again is just a lookup. An empty name stays 0, the
// entry that is no picture.
Picture::Picture(std::string_view name) {
    if (name.empty()) return;
    static std::map<std::string, int, std::less<>> known;
    const auto found = known.find(name);
    if (found != known.end()) {
        m_iId = found->second;
        return;
    }
    m_iId = static_cast<int>(Records().size());
    known.emplace(name, m_iId);
    Record& record = Records().emplace_back();
    record.m_sName = name;
    record.m_eKind = KindOf(name);
    record.m_pLook = FindLook(name);
}

const std::string& Picture::Name() const {
    return Records()[static_cast<size_t>(m_iId)].m_sName;
}
Picture::EKind Picture::Kind() const {
    return Records()[static_cast<size_t>(m_iId)].m_eKind;
}
const Look* Picture::GetLook() const {
    return Records()[static_cast<size_t>(m_iId)].m_pLook;
}

void Picture::AddPainter(std::string prefix, Painter painter) {
    Painters().push_back({std::move(prefix), std::move(painter)});
}

void Picture::Add(std::string_view name, Int2 size, std::vector<uint8_t> rgba) {
    Record& record = Records()[static_cast<size_t>(Picture(name).m_iId)];
    record.m_eKind = EKind::Painted;
    record.m_Pixels = {size, std::move(rgba)};
    // Keeps Paint from looking for a file of that name, so these pixels win over it.
    record.m_bIsRead = true;
    if (!record.m_pDrawn.empty()) Atlas::Clear();  // whoever shows it has to ask again
}

// Null means only that this frame has no turn left. A picture that nobody can draw gives an empty
// spot, which is remembered like the others, so that it isn't tried at each call.
const Spot* Picture::Paint(Int2 size) const {
    Record& record = Records()[static_cast<size_t>(m_iId)];
    if (record.m_iGeneration != Atlas::Generation()) {
        record.m_pDrawn.clear();
        record.m_iGeneration = Atlas::Generation();
    }
    const std::pair key(size.x, size.y);
    const auto known = record.m_pDrawn.find(key);
    if (known != record.m_pDrawn.end()) return &known->second;
    if (!TakeTurn()) return nullptr;

    if (!record.m_bIsRead) {
        // Set before the attempt, so a missing or broken file is tried once and not for every
        // size.
        record.m_bIsRead = true;
        const std::string file = AssetFolder() + "/pictures/" + record.m_sName + ".png";
        if (std::filesystem::exists(file)) record.m_Pixels = ReadPng(file);
    }
    Spot spot;
    if (record.m_Pixels.m_vSize.x > 0) {
        spot = StepIn(record.m_Pixels, size) < 1 ? AddSmall(record.m_Pixels, size)
                                                 : Atlas::Add(size, Scale(record.m_Pixels, size).data());
    } else {
        const std::string_view name = record.m_sName;
        // The first match in the order of AddPainter, so a longer prefix has to be added before a
        // shorter one that it begins with.
        const auto painter =
            std::ranges::find_if(Painters(), [&](const PainterOf& p) { return name.starts_with(p.m_sPrefix); });
        bool isKnown = false;
        if (painter != Painters().end()) {
            spot = Atlas::Paint(size, [&](const RenderTexture& target) {
                Guard("picture " + record.m_sName, [&] { isKnown = painter->m_pPaint(name, target); });
            });
        }
        if (!isKnown) spot = {};
    }
    // The spot may belong to pages that were emptied, so it isn't stored. The second call clears
    // m_pDrawn and takes a turn of its own, so it may give null.
    if (record.m_iGeneration != Atlas::Generation()) return Paint(size);  // the pages were full and are empty now
    return &record.m_pDrawn.emplace(key, spot).first->second;
}

}  // namespace brakken
