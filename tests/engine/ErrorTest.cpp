// Errors say whose turn it was, what was wrong and where.
#include "engine/platform/Log.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/World.h"

#include <atomic>
#include <source_location>

#include <gtest/gtest.h>

namespace brakken {

namespace {

// The teacher is never set, so merely creating this component uses a reference that is none.
struct Falconer : Component {
    Ref<Falconer> m_pTeacher;
    static inline unsigned s_iLine = 0;
    void OnCreate() override {
        // The error is expected one line further down, so the statement that uses m_pTeacher has
        // to stay directly below this one.
        s_iLine = std::source_location::current().line() + 1;
        m_pTeacher->SetEnabled(false);
    }
};

// The lines that are logged meanwhile, with their stacks.
std::string Heard(const std::function<void()>& call) {
    std::string heard;
    const int listener =
        Log::Listen([&](std::string_view text, std::string_view stack, ELog) { heard.append(text).append(stack); });
    call();
    // The listener writes into a local variable and has to be gone before the function returns.
    Log::StopListening(listener);
    return heard;
}

}  // namespace

TEST(ErrorTest, AReferenceThatIsNoneNamesTypePersonAndLine) {
    const std::string heard = Heard([] {
        Object* castle = World::Create("Castle");
        World::Create("Anna", &castle->GetTransform())->AddComponent<Falconer>();
        World::RemoveNow(castle);
    });
    const std::string place = "tests/engine/ErrorTest.cpp:" + std::to_string(Falconer::s_iLine);
    EXPECT_TRUE(heard.starts_with("Falconer of Anna in Castle: a Ref<Falconer> that is none was used, at " + place))
        << heard;
    EXPECT_NE(heard.find(place + " "), std::string::npos) << "the stack has it too: " << heard;
}

TEST(ErrorTest, WhatAWorkerThrowsReachesTheCallerOnceAllAreDone) {
    // Of the 70 rows ten throw, namely 3, 10 and so on up to 66, which leaves 60 to be counted.
    // Reaching 60 shows that an error neither skips other rows nor returns before they are done.
    // The rounds are repeated because the timing of threads varies.
    for (int round = 0; round < 50; ++round) {
        std::atomic<int> done = 0;
        const auto work = [&](size_t begin, size_t) {
            if (begin % 7 == 3) throw std::out_of_range("row " + std::to_string(begin));
            ++done;
        };
        EXPECT_THROW(ParallelFor(70, 1, work), std::out_of_range);
        EXPECT_EQ(done, 60);
    }
}

}  // namespace brakken
