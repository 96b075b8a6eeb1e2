/*
 * Collects the functions that rooms register and runs them on the record in the order of
 * registration, when PersistManager saves a match or has loaded.
 */
#include "game/base/save/SaveHooks.h"

#include <vector>

namespace brakken {

namespace {

// The list is made at its first use, so a hook may register however early.
std::vector<SaveHooks::Hook>& Writers() {
    static std::vector<SaveHooks::Hook> hooks;
    return hooks;
}
std::vector<SaveHooks::Hook>& Readers() {
    static std::vector<SaveHooks::Hook> hooks;
    return hooks;
}

}  // namespace

void SaveHooks::BeforeSave(Hook write) {
    Writers().push_back(std::move(write));
}

void SaveHooks::AfterLoad(Hook read) {
    Readers().push_back(std::move(read));
}

void SaveHooks::Write(PersistDataList& record) {
    for (const Hook& write : Writers()) write(record);
}

void SaveHooks::Read(PersistDataList& record) {
    for (const Hook& read : Readers()) read(record);
}

}  // namespace brakken
