// A room keeps its part of the saved game itself:
//
//     SaveHooks::BeforeSave([](PersistDataList& record) { ... });  // in its Register function
//     SaveHooks::AfterLoad([](PersistDataList& record) { ... });
#pragma once

#include <functional>

namespace brakken {

struct PersistDataList;

struct SaveHooks {
    using Hook = std::function<void(PersistDataList&)>;

    // Runs in each match that is saved, before the record is written, in the order in which rooms register.
    static void BeforeSave(Hook write);
    // Runs once the record is there, loaded or that of a new game.
    static void AfterLoad(Hook read);

private:
    friend class PersistManager;
    static void Write(PersistDataList& record);
    static void Read(PersistDataList& record);
};

}  // namespace brakken
