/*
 * Turns UTF-8 text with colour marks into lines of placed glyphs. Build first takes the marks out,
 * keeping the colours as runs over the plain text, then gives each paragraph between newlines to a
 * Paragraph, which shapes it, chooses the breaks and appends to the same layout. Surplus lines are
 * cut last, and the size is measured after that. Byte positions tie the steps together: glyphs
 * know their byte within the paragraph, runs theirs within the whole plain text.
 */
#include "engine/ui/TextLayout.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace brakken {

namespace {

struct MarkColor {
    std::string_view m_sName;
    Color m_Color;
};
constexpr MarkColor kMarkColors[] = {
    {"red", {1, 0, 0, 1}},
    {"green", {0, 1, 0, 1}},
    {"blue", {0, 0, 1, 1}},
    {"white", {1, 1, 1, 1}},
    {"yellow", {1, 0.922f, 0.016f, 1}},
    {"black", {0, 0, 0, 1}},
};

// Takes a known name, in lower case, or "#" with six hex digits: "#ff8000" gives 1, 0.502, 0. On
// failure the colour is left as it was.
bool ReadMarkColor(std::string_view name, Color& color) {
    for (const MarkColor& known : kMarkColors) {
        if (known.m_sName != name) continue;
        color = known.m_Color;
        return true;
    }
    uint32_t bits = 0;
    if (name.size() != 7 || name.front() != '#') return false;
    const auto [end, error] = std::from_chars(name.data() + 1, name.data() + 7, bits, 16);
    // from_chars stops at the first character that is no hex digit, so only a stop at the very end
    // means all six were read.
    if (error != std::errc() || end != name.data() + 7) return false;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255.0f; };
    color = {part(16), part(8), part(0), 1};
    return true;
}

// A colour holds from its run's start to the start of the next; -1 means the text's own colour.
struct Run {
    size_t m_iBegin;  // in the plain text
    int m_iColor;
};

// Splits marks from text. What looks like a mark but is none stays in the text.
std::string Unmark(std::string_view text, std::vector<Run>& runs, std::vector<Color>& colors) {
    constexpr std::string_view kOpen = "<color=", kClose = "</color>";
    std::string plain;
    plain.reserve(text.size());
    // Indices of the colours not yet closed, so that closing an inner mark returns to the outer
    // one. "a<color=red>b<color=blue>c</color>d</color>e" leaves "abcde" with runs at 1, 2, 3 and
    // 4 of colours 0, 1, 0 and -1.
    std::vector<int> open;
    for (size_t i = 0; i < text.size();) {
        if (text[i] == '<') {
            const std::string_view rest = text.substr(i);
            const size_t end = rest.find('>');
            Color color;
            if (rest.starts_with(kOpen) && end != std::string_view::npos &&
                ReadMarkColor(rest.substr(kOpen.size(), end - kOpen.size()), color)) {
                colors.push_back(color);
                open.push_back(static_cast<int>(colors.size()) - 1);
                runs.push_back({plain.size(), open.back()});
                i += end + 1;
                continue;
            }
            if (rest.starts_with(kClose) && !open.empty()) {
                open.pop_back();
                runs.push_back({plain.size(), open.empty() ? -1 : open.back()});
                i += kClose.size();
                continue;
            }
        }
        // Dropping '\r' makes "\r\n" end a paragraph just as '\n' does. Copying byte by byte
        // cannot damage UTF-8, as '<' and '\r' do not occur inside longer characters.
        if (text[i] != '\r') plain += text[i];
        ++i;
    }
    return plain;
}

constexpr std::u32string_view kNeverFirst = U"，。、：；！？）》」』】〉”’…—·,.:;!?)]}%";
constexpr std::u32string_view kNeverLast = U"（《「『【〈“‘([{:";
constexpr std::u32string_view kClauseEnds = U"，。、：；！？…—,.:;!?";
constexpr std::u32string_view kPhraseEnds = U"的之";  // where names break, which have no clauses

bool IsWide(char32_t c) {
    // U+FEFF, the zero-width no-break space, lies in this range but must not open a break between
    // Latin letters.
    return c >= 0x2e80 && c != 0xfeff;
}

// Blanks stay at the end of the line they follow, so a break comes after the last of them. Narrow
// characters part only there; next to a wide one a break is allowed unless punctuation forbids it:
// "你好" may part, "好，" may not.
bool MayBreakBetween(char32_t left, char32_t right) {
    if (right == U' ') return false;
    if (left == U' ') return true;
    if (!IsWide(left) && !IsWide(right)) return false;
    return kNeverFirst.find(right) == std::u32string_view::npos && kNeverLast.find(left) == std::u32string_view::npos;
}

// Breaks one paragraph of shaped glyphs into lines and places them.
class Paragraph {
public:
    Paragraph(TextLayout& layout, const TextStyle& style, std::string_view text, const std::vector<Run>& runs,
              size_t offset)
        : m_Layout(layout), m_Style(style), m_sText(text), m_vRuns(runs), m_iOffset(offset) {
        Font::Shape(text, m_vGlyphs);
        // One character for each glyph, under the same index: the break rules look at characters,
        // the widths at glyphs.
        m_vCharacters.reserve(m_vGlyphs.size());
        for (const Glyph& glyph : m_vGlyphs) {
            char32_t character = 0;
            CharacterAt(text, glyph.m_iByte, character);
            m_vCharacters.push_back(character);
        }
        if (std::ranges::find_first_of(m_vCharacters, kClauseEnds) == m_vCharacters.end()) m_sPauses = kPhraseEnds;
    }

    void Place() {
        float width = m_Style.m_fWidth;
        if (m_Style.m_bEven && width > 0) {
            // Evening out must not cost lines, so the plain count is the limit. Pauses are
            // preferred only if the count stays the same with them.
            const size_t lines = Split(width, nullptr).m_iLines;
            m_bKeepsClauses = true;
            m_bKeepsClauses = Split(width, nullptr).m_iLines == lines;
            const size_t torn = Split(width, nullptr).m_iTorn;
            // Halves the range between a width that is too narrow and one that will do. From 300
            // with two lines it starts at 100 and tries 200; if that takes three lines, 250 is
            // next. `width` itself keeps to both limits throughout, so the last Split can use it.
            float narrow = width / static_cast<float>(lines + 1);
            for (int i = 0; i < 8 && lines > 1; ++i) {
                const float middle = (narrow + width) / 2;
                const Lines now = Split(middle, nullptr);
                (now.m_iLines > lines || now.m_iTorn > torn ? narrow : width) = middle;
            }
        }
        Split(width, &m_Layout);
    }

private:
    struct Lines {
        size_t m_iLines = 0;
        size_t m_iTorn = 0;  // that end where one would not pause in reading
    };

    // Fills lines greedily; without a result it only counts. The loop runs once even for no
    // glyphs, so an empty paragraph still takes a line.
    Lines Split(float width, TextLayout* result) const {
        const size_t count = m_vGlyphs.size();
        Lines lines;
        size_t first = 0;
        do {
            constexpr float kLeast = 0.4f;  // of the width, for a line that ends at a gap
            size_t end = first, lastBreak = first, lastGap = first;
            float length = 0, solid = 0;  // blanks at the end of a line may hang over
            for (; end < count; ++end) {
                const float next = length + m_vGlyphs[end].m_fAdvance * m_Style.m_fSize;
                if (end > first && MayBreakBetween(m_vCharacters[end - 1], m_vCharacters[end])) lastBreak = end;
                // A pause too near the start would leave a stub: at width 300 it counts only
                // beyond 120.
                if (length > kLeast * width && (FollowsGap(end) || FollowsClause(end))) lastGap = end;
                if (m_vCharacters[end] != U' ') solid = next;
                // A line takes at least one glyph however narrow the width is, or the outer loop
                // would never advance.
                if (width > 0 && solid > width + 0.01f && end > first) break;
                length = next;
            }
            // A pause comes before an ordinary break, even if the line could hold more. With
            // neither, the word is torn where the width ends.
            if (end < count && lastBreak > first) end = lastGap > first ? lastGap : lastBreak;
            if (result) Emit(first, end, end < count, *result);
            ++lines.m_iLines;
            if (end < count && !FollowsGap(end) && !FollowsClause(end)) ++lines.m_iTorn;
            first = end;
        } while (first < count);
        return lines;
    }

    // Several blanks stand between things that belong together in themselves.
    bool FollowsGap(size_t at) const {
        constexpr size_t kBlanks = 3;
        return at >= kBlanks && m_vCharacters[at] != U' ' && m_vCharacters[at - 1] == U' ' &&
               m_vCharacters[at - 2] == U' ' && m_vCharacters[at - 3] == U' ';
    }

    bool FollowsClause(size_t at) const {
        return m_bKeepsClauses && at > 0 && MayBreakBetween(m_vCharacters[at - 1], m_vCharacters[at]) &&
               m_sPauses.find(m_vCharacters[at - 1]) != std::u32string_view::npos;
    }

    void Emit(size_t first, size_t end, bool isBroken, TextLayout& result) const {
        TextLine line{result.m_vGlyphs.size(), 0, 0};
        const float height = m_Style.m_fSize * m_Style.m_fLineHeight;
        // Counts the lines of earlier paragraphs too, which is what stacks paragraphs below one
        // another.
        const float base =
            height * (static_cast<float>(result.m_vLines.size()) + 0.5f) + Font::BaseLine() * m_Style.m_fSize;
        float pen = 0;
        for (size_t i = first; i < end; ++i) {
            const Glyph& glyph = m_vGlyphs[i];
            // Blanks and control characters only move the pen. The glyph list is therefore shorter
            // than the paragraph, and lines must index into it by its own size.
            if (m_vCharacters[i] > U' ' && m_vCharacters[i] != U'\u00a0') {
                result.m_vGlyphs.push_back(
                    {glyph.m_iGlyph,
                     ColorAt(m_iOffset + glyph.m_iByte),
                     {pen + glyph.m_vOffset.x * m_Style.m_fSize, base - glyph.m_vOffset.y * m_Style.m_fSize}});
            }
            pen += glyph.m_fAdvance * m_Style.m_fSize;
            // A broken line leaves out its hanging blanks, which would shift it when centred or
            // set right. An unbroken one keeps them in its width.
            if (!isBroken || m_vCharacters[i] != U' ') line.m_fWidth = pen;
        }
        line.m_iEnd = result.m_vGlyphs.size();
        result.m_vLines.push_back(line);
    }

    // Runs are in order of their start, and the last one at or before the byte wins. In
    // "<color=red></color>x" both start at 0, so x gets -1.
    int ColorAt(size_t byte) const {
        int color = -1;
        for (const Run& run : m_vRuns) {
            if (run.m_iBegin > byte) break;
            color = run.m_iColor;
        }
        return color;
    }

    TextLayout& m_Layout;
    // The references are only borrowed: style, runs and layout must outlive the paragraph.
    const TextStyle& m_Style;
    std::string_view m_sText;
    const std::vector<Run>& m_vRuns;
    size_t m_iOffset;
    std::vector<Glyph> m_vGlyphs;
    std::vector<char32_t> m_vCharacters;
    std::u32string_view m_sPauses = kClauseEnds;
    bool m_bKeepsClauses = false;  // lines rather end where one would pause in reading
};

}  // namespace

void TextLayout::Build(std::string_view text, const TextStyle& style) {
    m_vGlyphs.clear();
    m_vLines.clear();
    m_vColors.clear();
    std::vector<Run> runs;
    const std::string plain = Unmark(text, runs, m_vColors);
    // `<=` lets an empty text have one line and "a\n" two, the second one empty.
    for (size_t from = 0; from <= plain.size();) {
        const size_t end = std::min(plain.find('\n', from), plain.size());
        Paragraph(*this, style, std::string_view(plain).substr(from, end - from), runs, from).Place();
        from = end + 1;
    }
    if (style.m_iMostLines > 0 && static_cast<int>(m_vLines.size()) > style.m_iMostLines) Shorten(style);
    m_vSize = {0, style.m_fSize * style.m_fLineHeight * static_cast<float>(m_vLines.size())};
    for (const TextLine& line : m_vLines) m_vSize.x = std::max(m_vSize.x, line.m_fWidth);
}

// Drops the lines that are too many, and ends the last one in "…".
void TextLayout::Shorten(const TextStyle& style) {
    m_vLines.resize(static_cast<size_t>(style.m_iMostLines));
    TextLine& last = m_vLines.back();
    std::vector<Glyph> dots;
    Font::Shape("…", dots);
    const float width = dots.front().m_fAdvance * style.m_fSize;
    const float height = style.m_fSize * style.m_fLineHeight;
    // The same base line as in Emit: there the line was not yet counted, here it is, hence minus a
    // half.
    const float base = height * (static_cast<float>(m_vLines.size()) - 0.5f) + Font::BaseLine() * style.m_fSize;
    while (last.m_iEnd > last.m_iFirst && last.m_fWidth + width > style.m_fWidth) {
        // The left edge of the dropped glyph is the new end. With 100 units and dots of 20, a line
        // of 95 whose last glyph starts at 75 loses just that one.
        last.m_fWidth = m_vGlyphs[--last.m_iEnd].m_vPlace.x;
    }
    // Also removes the glyphs of the dropped lines, so the dots come right after the last glyph
    // kept and the line's range stays unbroken.
    m_vGlyphs.resize(last.m_iEnd);
    m_vGlyphs.push_back({dots.front().m_iGlyph, -1, {last.m_fWidth, base}});
    last.m_iEnd = m_vGlyphs.size();
    last.m_fWidth += width;
}

std::string WithoutMarks(std::string_view text) {
    std::vector<Run> runs;
    std::vector<Color> colors;
    return Unmark(text, runs, colors);
}

// Decodes the character at byte `at` and returns its length in bytes, 0 at the end. "好" is e5 a5
// bd: three bytes, 5, then 0x165, then 0x597d. Bytes past the end are read as 0, and the length
// never reaches beyond the text.
size_t CharacterAt(std::string_view text, size_t at, char32_t& character) {
    const auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned first = byte(at);
    const size_t length = first < 0x80 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
    constexpr std::array<unsigned, 5> kFirstBits{0, 0x7f, 0x1f, 0x0f, 0x07};
    character = first & kFirstBits[length];
    for (size_t i = 1; i < length; ++i) character = character << 6 | (byte(at + i) & 0x3f);
    return std::min(length, text.size() - std::min(at, text.size()));
}

// Counts the bytes that begin a character, so "好a" is 2 and not 4. Colour marks are counted like
// other text; WithoutMarks takes them out.
size_t CountCharacters(std::string_view text) {
    return static_cast<size_t>(
        std::ranges::count_if(text, [](char c) { return (static_cast<unsigned char>(c) & 0xc0) != 0x80; }));
}

}  // namespace brakken
