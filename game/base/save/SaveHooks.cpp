#include "game/base/save/SaveHooks.h"

#include <vector>

namespace brakken {

namespace {

std::vector<SaveHooks::Hook>& Writers() {
    static std::vector<SaveHooks::Hook> hooks;
    return hooks;
}
std::vector<SaveHooks::Hook>& Readers() {
    static std::vector<SaveHooks::Hook> hooks;
    return hooks;
}
std::vector<std::function<void(ETown)>>& Leavers() {
    static std::vector<std::function<void(ETown)>> hooks;
    return hooks;
}

}  // namespace

void SaveHooks::BeforeSave(Hook write) {
    Writers().push_back(std::move(write));
}

void SaveHooks::AfterLoad(Hook read) {
    Readers().push_back(std::move(read));
}

void SaveHooks::BeforeLeaving(std::function<void(ETown)> settle) {
    Leavers().push_back(std::move(settle));
}

void SaveHooks::Write(PersistDataList& record) {
    for (const Hook& write : Writers()) write(record);
}

void SaveHooks::Read(PersistDataList& record) {
    for (const Hook& read : Readers()) read(record);
}

void SaveHooks::Leave(ETown town) {
    for (const auto& settle : Leavers()) settle(town);
}

}  // namespace brakken
