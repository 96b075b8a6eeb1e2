// A loop over an index range, spread over all cores and waited for.
#pragma once

#include <cstddef>
#include <functional>

namespace brakken {

// Calls work(begin, end) for pieces of at least `batch` indices; returns when all are done. The calling thread helps.
// What one of them throws is thrown here once all are done.
void ParallelFor(size_t count, size_t batch, const std::function<void(size_t begin, size_t end)>& work);

// Runs a task on a worker thread; what it makes is handed back through World::RunOnMainThread, what it throws is
// logged.
void RunInBackground(std::function<void()> task);

// Waits for all of these and ends the workers: the last thing before the program does, whose tables they use.
void FinishBackground();

// 1 makes everything run on the calling thread.
void SetThreadCount(size_t count);

}  // namespace brakken
