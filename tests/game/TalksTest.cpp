/*
 * Writes small talks to a file as YAML, loads them back and checks what is solved from them. A
 * node id goes into Solve, and the node comes out with its choices; -1 asks for the opening. A
 * second test covers plain text: names between hash marks, and lines that begin with their
 * speaker.
 */
#include "engine/scene/Templates.h"
#include "game/player/talk/Dialogue.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/StaticInfo.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

namespace brakken {
namespace {

class Talks : public testing::Test {
protected:
    static void SetUpTestSuite() {
        SetAssetFolder("assets");
        TextTable::InitLanguage();
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
    }
    static std::shared_ptr<const DialogueContainer> Read(const std::string& text) {
        const std::string file = testing::TempDir() + "talk-" + std::to_string(getpid()) + ".yaml";
        // The unnamed stream closes at the end of this statement, so the text is on disk before
        // Load opens the file.
        std::ofstream(file) << text;
        auto talk = DialogueContainer::Load(file);
        std::filesystem::remove(file);
        return talk;
    }
};

TEST_F(Talks, LinesLeadToTheirChoices) {
    const auto talk = Read(R"(
nodes:
- {id: 1, speaker: other, text: [早, 你好], textEn: Hello}
- {id: 2, speaker: me, text: 再见, end: SaveGame}
links:
- {base: -1, target: 1}
- {base: 1, target: 2, text: a}
- {base: 1, target: 0, text: b}
- {base: 1, target: 2, text: c}
- {base: 1, target: 2, text: d}
- {base: 1, target: 2, text: e}
- {base: 1, target: 2, text: f}
)");
    const auto first = talk->Solve(-1);
    ASSERT_TRUE(first.m_pNode);
    EXPECT_EQ(first.m_pNode->ContentOf(0), "早");
    EXPECT_EQ(first.m_pNode->ContentOf(5), "你好");  // another one of his kind
    // Choices keep the order of the links, and one whose target 0 matches no node is still listed.
    EXPECT_EQ(first.m_pChoices[1]->m_iTargetNodeId, 0);
    EXPECT_EQ(first.m_pChoices[4]->m_sPortName.Get(), "e");  // there is no room for a sixth
    const auto second = talk->Solve(2);
    EXPECT_TRUE(second.m_pNode->m_bIsMe);
    EXPECT_FALSE(second.m_pChoices[0]);
    EXPECT_FALSE(talk->Solve(7).m_pNode);
}

TEST_F(Talks, NamesAndSpeakersStandInTheText) {
    // A key without a name, like Nobody, stays as it is but loses its marks.
    EXPECT_EQ(ResolveNameMarkup("卖#Cabbage#的#VillageChief#，#Nobody#"), "卖卷心菜的村长，Nobody");
    EXPECT_EQ(ResolveNameMarkup("one # alone"), "one # alone");
    struct Case {
        const char *text, *speaker, *line;
    };
    // In "a：b:c" the cut falls after b, so the wide colon before it stays in the speaker's name.
    for (const Case& c : {Case{"床：睡吧", "床", "睡吧"}, {"a：b:c", "a：b", "c"}, {"没人说话", "", "没人说话"}}) {
        const SpokenLine line = PartSpeaker(c.text);
        EXPECT_EQ(line.m_sSpeaker, c.speaker);
        EXPECT_EQ(line.m_sText, c.line);
    }
}

}  // namespace
}  // namespace brakken
