// What play scripts can do and ask, a file for each field. What a verb means stands where it is added.
#pragma once

#include "game/program/PlayScript.h"
#include "game/tables/data/ItemTypes.h"

namespace brakken {

void RegisterPlayVerbs();  // press, tap, drag, key, type, shot; scene, message, time, player.*; and all of these:

void RegisterPlayBuilding();
void RegisterPlayFights();
void RegisterPlayMachines();
void RegisterPlayMonkey();    // hands without a plan: whatever they do, the game has to bear it
void RegisterPlayNewcomer();  // a player who does what the story tells him
void RegisterPlayPlaces();    // towns and woods
void RegisterPlayQuests();    // begins anywhere in the story
void RegisterPlayReign();     // wages the war for the towns
void RegisterPlaySieges();    // storms any kind of town
void RegisterPlaySkills();
void RegisterPlayStory();
void RegisterPlaySurvey();  // what pictures cost

EItemType ItemIn(const PlayScript::Words& words, size_t index = 0);  // fails the script that names none there

}  // namespace brakken
