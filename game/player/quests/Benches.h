// The workbenches where he is: what they have to do still, and which one takes the next order. They go on while he is
// away.
#pragma once

#include "engine/scene/Ref.h"
#include "game/tables/data/ItemRecords.h"

#include <vector>

namespace brakken {

class Build;
class MakingPlan;
class Town;
enum class ETown;

bool IsBench(const Build* build);
// Of these the nearest, but he doesn't turn round halfway because a wall brings another one nearer.
Build* KeepOrFindNearest(Ref<Build>& goal, const std::vector<Build*>& builds);
// What he has learnt he makes by hand, at once; everything else takes its time at a bench.
bool IsLearnt(EItemType product);

class Benches {
public:
    explicit Benches(const MakingPlan& plan);
    bool NeedAnother() const;                      // as soon as each has its share
    Build* NextFor(const StackItem& order) const;  // the nearest that should take some of it; none when all have enough
    bool ShouldTake(const Build& bench, const StackItem& order) const;
    int ShareOf(const Build& bench, EItemType product) const;  // how many, once he is there

private:
    size_t CountWanted() const;

    std::vector<Build*> m_pBenches;
    float m_fSeconds = 0;  // of work for all of them together
};

bool HasBench(ETown town);
bool HasBenchElsewhere();
bool IsAway();         // in a town, but his bench stands in another
Town* FindHomeTown();  // on the large map the nearest that has one

// Until the last order is done: here, or at home when he has no bench here.
float SecondsOfWork();
float SecondsOfWork(const Build& bench);

}  // namespace brakken
