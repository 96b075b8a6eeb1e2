// What a scene's file says of itself: the part of its SceneData that must be known before anybody goes there.
//
//     SceneData: {Name: 平原, Ground: Field, IsOffered: true}
#pragma once

#include "engine/text/EnumNames.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Fields;

// What a battle is fought over. Nobody fights custom battles where there is None.
enum class EBattleground { None, Field, Siege };
std::span<const EnumEntry> EnumEntriesOf(EBattleground);

struct SceneFacts {
    std::string m_sScene;  // the file's name, such as Plains_154
    int m_iNumber = 0;     // the end of that name

    std::string m_sName;  // for the player
    EBattleground m_eGround = EBattleground::None;
    bool m_bIsOffered = false;  // in the list of levels
    std::string m_sPicture;     // in that list; "Scene/" and the file's name unless told otherwise
    static void Describe(Fields& f);
};

// The number between the first "_" of a scene's name and the next; -1 for a name without one.
int SceneNumberOf(std::string_view name);

// Of all scenes with a number, in its order. The files are read when this is asked first.
const std::vector<SceneFacts>& AllSceneFacts();

// Names of these scenes, without reading their files.
std::vector<std::string> NumberedScenes();

// What is wrong with the facts of this file.
std::vector<std::string> CheckSceneFacts(const std::string& path);

}  // namespace brakken
