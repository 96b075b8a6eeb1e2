/*
 * Writes small structs to JSON and reads them back, and checks which texts are refused. Both
 * directions go through the same Members list, whose order is the order in the text. Enums travel
 * as numbers and a map as two parallel lists of keys and values.
 */
#include "engine/text/Json.h"

#include <limits>
#include <map>

#include <gtest/gtest.h>

namespace brakken {
namespace {

enum class EColor : uint8_t { None, Red, Blue };

struct Slot {
    EColor m_eColor = EColor::None;
    int m_iCount = 1;
    static void Members(auto& json) {
        json("m_eColor", &Slot::m_eColor);
        json("m_iCount", &Slot::m_iCount);
    }
};

struct Record {
    std::string m_sName;
    float m_fHealth = 0;
    bool m_bHidden = false;
    Vec3 m_vPos{0};
    std::vector<std::shared_ptr<Slot>> m_pSlots;
    std::shared_ptr<std::vector<int>> m_pFollowers;
    std::map<EColor, Slot> m_pDict;
    static void Members(auto& json) {
        json("m_sName", &Record::m_sName);
        json("m_fHealth", &Record::m_fHealth);
        json("m_bHidden", &Record::m_bHidden);
        json("m_vPos", &Record::m_vPos);
        json("m_pSlots", &Record::m_pSlots);
        json("m_pFollowers", &Record::m_pFollowers);
        json("m_pDict", &Record::m_pDict);
    }
};

TEST(Json, RecordsComeBack) {
    Record record{"金\"\n\\", 0.1f, true, {1, -2.5f, 3}, {std::make_shared<Slot>(Slot{EColor::Blue, 7})}, nullptr, {}};
    record.m_pDict[EColor::Red] = {EColor::Red, 2};
    const std::string text = ToJson(record);
    EXPECT_EQ(text,
              "{\"m_sName\":\"金\\\"\\u000a\\\\\",\"m_fHealth\":0.1,\"m_bHidden\":true,"
              "\"m_vPos\":{\"x\":1,\"y\":-2.5,\"z\":3},\"m_pSlots\":[{\"m_eColor\":2,\"m_iCount\":7}],"
              "\"m_pFollowers\":[],\"m_pDict\":{\"m_Keys\":[1],\"m_Values\":[{\"m_eColor\":1,\"m_iCount\":2}]}}");
    const auto back = FromJson<Record>(text);
    // A null pointer to a list is written as [] and so comes back as an empty list, not as null.
    EXPECT_TRUE(back.m_pFollowers);
    EXPECT_EQ(ToJson(back), text);

    // JSON has no NaN, so y comes back as 0 while x and z keep their values.
    record.m_vPos.y = std::numeric_limits<float>::quiet_NaN();
    EXPECT_EQ(FromJson<Record>(ToJson(record)).m_vPos, Vec3(1, 0, 3));
}

TEST(Json, MissingMembersKeepDefaultsAndOthersAreIgnored) {
    const auto slot = FromJson<Slot>(R"({"other": [1, {}], "m_eColor": 2, "m_iCount": null})");
    EXPECT_EQ(slot.m_eColor, EColor::Blue);
    EXPECT_EQ(slot.m_iCount, 1);
}

TEST(Json, DamagedTextsFail) {
    // Besides broken syntax, numbers must fit: 3000000000 exceeds a 32-bit int and 300 the one
    // byte of EColor.
    for (const char* text : {"", "{", "{\"m_iCount\":\"1\"}", "{\"m_iCount\":1.5}", "{\"m_iCount\":3000000000}",
                             "{\"m_eColor\":300}", "[]", "{} x", "{\"m_iCount\":1"}) {
        EXPECT_THROW(FromJson<Slot>(text), JsonError) << text;
    }
    // Keys and values must pair up, and a key may not occur twice.
    for (const char* dict : {R"({"m_Keys":[1],"m_Values":[]})", R"({"m_Keys":[1,1],"m_Values":[{},{}]})"}) {
        EXPECT_THROW(FromJson<Record>("{\"m_pDict\":" + std::string(dict) + "}"), JsonError) << dict;
    }
    // Deep nesting has to end in an error, not in an exhausted stack.
    EXPECT_THROW(JsonValue::Parse(std::string(100000, '[')), JsonError);
}

}  // namespace
}  // namespace brakken
