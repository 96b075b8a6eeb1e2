// The saved game: its live record, loading and saving.
#pragma once

#include "game/core/Singleton.h"

namespace brakken {

class PersistManager : public SingletonComponent<PersistManager> {
public:
    void SaveAll(bool showMessage);
};

}  // namespace brakken
