/*
 * Turns tables of ad unlocks into an MS-NRBF object graph and, for weapons, back again. The Table
 * template lays out the whole stream and runs against either a Writer, which appends what it is
 * given, or a Reader, which compares the fixed parts and fills in the variable numbers. Both take
 * the same calls in the same order, so a change of layout affects saving and loading together and
 * makes bytes stored earlier unreadable.
 */
#include "game/base/save/BinarySerializer.h"

#include "engine/text/Format.h"

#include <stdexcept>
#include <utility>

namespace brakken {

namespace {

// Marks of the format (MS-NRBF).
enum ERecord : uint8_t {
    kHeader = 0,
    kKnownClass = 1,  // further objects of a class that was described before
    kClass = 5,
    kArray = 7,
    kReference = 9,
    kNothing = 10,
    kEnd = 11,
    kLibrary = 12
};
enum EMember : uint8_t { kNumber = 0, kText = 1, kAnything = 2, kObject = 4 };
constexpr uint8_t kWhole = 8;  // 32 bits
constexpr uint8_t kTextRecord = 6;

// Numbers of the objects in the stream. Those of pairs, keys and values count down from the first ones.
enum EObject : int { kTable = 1, kBrakken = 2, kPairs = 3, kFirstPair = -4, kFirstKey = -5, kFirstValue = -6 };

class Writer {
public:
    std::vector<uint8_t> m_pBytes;

    void Fixed(uint8_t byte) { m_pBytes.push_back(byte); }
    void Number(int& number) {
        for (int shift = 0; shift < 32; shift += 8) Fixed(static_cast<uint8_t>(number >> shift));
    }
    void FixedText(std::string_view text) {
        size_t length = text.size();
        // Seven bits per byte, lowest first, with the top bit set while more follow: a length of
        // 300 becomes 172, 2, and anything below 128 is a single byte.
        for (; length >= 128; length >>= 7) Fixed(static_cast<uint8_t>(length | 128));
        Fixed(static_cast<uint8_t>(length));
        m_pBytes.insert(m_pBytes.end(), text.begin(), text.end());
    }
};

// Walks the same layout as the writer: whatever differs from it ends the reading.
class Reader {
public:
    explicit Reader(std::span<const uint8_t> bytes) : m_pBytes(bytes) {}

    void Fixed(uint8_t byte) {
        if (Next() != byte) throw std::runtime_error("the bytes are no table of unlocked weapons");
    }
    void Number(int& number) {
        uint32_t bits = 0;
        for (int shift = 0; shift < 32; shift += 8) bits |= static_cast<uint32_t>(Next()) << shift;
        number = static_cast<int>(bits);
    }
    // Compares the length as one byte, so it fits only texts shorter than 128 bytes; the names
    // given by Table and its helpers are far below that.
    void FixedText(std::string_view text) {
        Fixed(static_cast<uint8_t>(text.size()));
        for (const char c : text) Fixed(static_cast<uint8_t>(c));
    }
    size_t Left() const { return m_pBytes.size(); }

private:
    uint8_t Next() {
        if (m_pBytes.empty()) throw std::runtime_error("the table of unlocked weapons is cut off");
        const uint8_t byte = m_pBytes.front();
        m_pBytes = m_pBytes.subspan(1);
        return byte;
    }
    std::span<const uint8_t> m_pBytes;
};

// Writer leaves the copy as it is, so the check passes; Reader overwrites it, and a number that
// differs ends the reading.
void FixedNumber(auto& stream, int number) {
    int found = number;
    stream.Number(found);
    if (found != number) throw std::runtime_error("the bytes are no table of unlocked weapons");
}

void ClassHead(auto& stream, int id, std::string_view name, std::initializer_list<std::string_view> members) {
    stream.Fixed(kClass);
    FixedNumber(stream, id);
    stream.FixedText(name);
    FixedNumber(stream, static_cast<int>(members.size()));
    for (const std::string_view member : members) stream.FixedText(member);
}

void KnownClass(auto& stream, int id, int firstId) {
    stream.Fixed(kKnownClass);
    FixedNumber(stream, id);
    FixedNumber(stream, firstId);
}

// An enum travels as an object with the one member value__. The first key describes the class and
// later ones refer back to it by id: index 2 gets -5 - 6 = -11.
void Key(auto& stream, EItemType& key, int index) {
    if (index == 0) {
        ClassHead(stream, kFirstKey, "EItemType", {"value__"});
        stream.Fixed(kNumber);
        stream.Fixed(kWhole);
        FixedNumber(stream, kBrakken);
    } else {
        KnownClass(stream, kFirstKey - 3 * index, kFirstKey);
    }
    int value = static_cast<int>(key);
    stream.Number(value);
    key = static_cast<EItemType>(value);
}

// Text keys are records of their own and count up after kPairs: the first is 4, the next 5. Only
// Writer is accepted, so reading a table with text keys doesn't compile.
void Key(Writer& stream, std::string& key, int index) {
    stream.Fixed(kTextRecord);
    FixedNumber(stream, kPairs + 1 + index);
    stream.FixedText(key);
}

void Entry(auto& stream, ADUnLock& value, int index) {
    if (index == 0) {
        ClassHead(stream, kFirstValue, "ADUnLock", {"m_iADUnlockCount", "m_iADCurrentCount"});
        for (const uint8_t type : {kNumber, kNumber}) stream.Fixed(type);
        for (const uint8_t type : {kWhole, kWhole}) stream.Fixed(type);
        FixedNumber(stream, kBrakken);
    } else {
        KnownClass(stream, kFirstValue - 3 * index, kFirstValue);
    }
    stream.Number(value.m_iADUnlockCount);
    stream.Number(value.m_iADCurrentCount);
}

// The whole layout, for both directions. `resize` makes room for the pairs that are announced.
template <class KeyType>
void Table(auto& stream, std::vector<std::pair<KeyType, ADUnLock>>& pairs, const auto& resize) {
    constexpr bool textKeys = std::is_same_v<KeyType, std::string>;
    stream.Fixed(kHeader);
    for (const int number : {int{kTable}, -1, 1, 0}) FixedNumber(stream, number);
    stream.Fixed(kLibrary);
    FixedNumber(stream, kBrakken);
    stream.FixedText("Brakken");

    ClassHead(stream, kTable, "Dictionary", {"Version", "Comparer", "HashSize", "KeyValuePairs"});
    // Only some types carry details, and these follow in member order: kWhole for Version and for
    // HashSize, then the class name with its library for KeyValuePairs. The second library number
    // belongs to Dictionary itself.
    for (const uint8_t type : {kNumber, kAnything, kNumber, kObject}) stream.Fixed(type);
    stream.Fixed(kWhole);
    stream.Fixed(kWhole);
    stream.FixedText("KeyValuePair[]");
    FixedNumber(stream, kBrakken);
    FixedNumber(stream, kBrakken);
    int count = static_cast<int>(pairs.size());
    FixedNumber(stream, 0);
    stream.Fixed(kNothing);
    stream.Number(count);
    stream.Fixed(kReference);
    FixedNumber(stream, kPairs);
    // Has to run once the count is known and before the loop, which indexes pairs up to count.
    // With a count of 0 the end mark follows the array's head directly.
    resize(count);

    stream.Fixed(kArray);
    FixedNumber(stream, kPairs);
    stream.Fixed(0);  // one dimension
    FixedNumber(stream, 1);
    FixedNumber(stream, count);
    stream.Fixed(kObject);
    stream.FixedText("KeyValuePair");
    FixedNumber(stream, kBrakken);
    for (int i = 0; i < count; ++i) {
        if (i == 0) {
            ClassHead(stream, kFirstPair, "KeyValuePair", {"key", "value"});
            stream.Fixed(textKeys ? kText : kObject);
            stream.Fixed(kObject);
            if (!textKeys) {
                stream.FixedText("EItemType");
                FixedNumber(stream, kBrakken);
            }
            stream.FixedText("ADUnLock");
            FixedNumber(stream, kBrakken);
            FixedNumber(stream, kBrakken);
        } else {
            KnownClass(stream, kFirstPair - 3 * i, kFirstPair);
        }
        Key(stream, pairs[static_cast<size_t>(i)].first, i);
        Entry(stream, pairs[static_cast<size_t>(i)].second, i);
    }
    stream.Fixed(kEnd);
}

template <class KeyType>
std::vector<uint8_t> Write(const std::map<KeyType, ADUnLock>& table) {
    Writer writer;
    std::vector<std::pair<KeyType, ADUnLock>> pairs(table.begin(), table.end());
    Table(writer, pairs, [](int) {});
    // A member of a local isn't moved on return by itself; without std::move the bytes would be
    // copied.
    return std::move(writer.m_pBytes);
}

}  // namespace

std::vector<uint8_t> BinarySerializer::ToBytes(const LevelUnlocks& table) {
    return Write(table);
}
std::vector<uint8_t> BinarySerializer::ToBytes(const WeaponUnlocks& table) {
    return Write(table);
}

WeaponUnlocks BinarySerializer::FromBytes(std::span<const uint8_t> bytes) {
    Reader reader(bytes);
    std::vector<std::pair<EItemType, ADUnLock>> pairs;
    Table(reader, pairs, [&](int count) {
        // Each pair takes more than one byte, so a count above the bytes left can't be true.
        // Refusing it here keeps a damaged count from asking for a huge allocation.
        if (count < 0 || static_cast<size_t>(count) > reader.Left()) {
            throw std::runtime_error("the table of unlocked weapons is cut off");
        }
        pairs.resize(static_cast<size_t>(count));
    });
    return {pairs.begin(), pairs.end()};
}

std::string BinarySerializer::JoinBytes(std::span<const uint8_t> bytes, char separator) {
    std::string text;
    for (const uint8_t byte : bytes) {
        // Each byte adds at least one digit, so the text is empty only before the first: 0 and 255
        // with a comma give 0,255.
        if (!text.empty()) text += separator;
        text += std::to_string(byte);
    }
    return text;
}

std::vector<uint8_t> BinarySerializer::SplitBytes(std::string_view text, char separator) {
    std::vector<uint8_t> bytes;
    for (const std::string_view part : SplitBy(text, std::string_view(&separator, 1))) {
        const std::optional<int> byte = ParseInt(part);
        // The range is tested before the cast, so 256 or -1 fails instead of wrapping to 0 or 255.
        if (!byte || !std::in_range<uint8_t>(*byte)) throw std::runtime_error("'" + std::string(part) + "' is no byte");
        bytes.push_back(static_cast<uint8_t>(*byte));
    }
    return bytes;
}

}  // namespace brakken
