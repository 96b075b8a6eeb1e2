/*
 * Runs loops in pieces and single tasks on a pool of threads with one shared queue. ParallelFor
 * puts its helpers at the front of the queue and works along itself; RunInBackground puts its
 * tasks at the back. Since the caller takes pieces too, a loop gets done even while all workers
 * are busy with something else.
 */
#include "engine/platform/Parallel.h"

#include "engine/platform/Calls.h"
#include "engine/platform/Log.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace brakken {

namespace {

class Workers {
public:
    ~Workers() { Stop(); }

    // Also changes the number of workers: the old ones finish the queue and are joined before new
    // ones begin.
    void Start(size_t count) {
        Stop();
        m_bStopping = false;
        for (size_t i = 0; i < count; ++i) m_pThreads.emplace_back([this] { Run(); });
    }
    // Must not be called from a worker, which would have to join itself. Calling it again does no
    // harm, as no threads are left.
    void Stop() {
        {
            const std::lock_guard lock(m_Lock);
            m_bStopping = true;
        }
        m_Wake.notify_all();
        for (std::thread& thread : m_pThreads) thread.join();
        m_pThreads.clear();
    }
    void Add(std::function<void()> task, bool urgent) {
        {
            const std::lock_guard lock(m_Lock);
            // Loops someone waits for overtake background tasks.
            urgent ? m_pTasks.push_front(std::move(task)) : m_pTasks.push_back(std::move(task));
        }
        m_Wake.notify_one();
    }
    size_t Count() const { return m_pThreads.size(); }

private:
    void Run() {
        std::unique_lock lock(m_Lock);
        while (true) {
            m_Wake.wait(lock, [this] { return m_bStopping || !m_pTasks.empty(); });
            // Awake with nothing to do means that the pool is stopping.
            if (m_pTasks.empty()) return;  // tasks that were given are done before the end
            const std::function<void()> task = std::move(m_pTasks.front());
            m_pTasks.pop_front();
            // The task runs without the lock, so that others can take tasks and it can add some
            // itself.
            lock.unlock();
            task();
            lock.lock();
        }
    }

    std::mutex m_Lock;
    std::condition_variable m_Wake;
    std::deque<std::function<void()>> m_pTasks;
    std::vector<std::thread> m_pThreads;
    bool m_bStopping = false;
};

// The system may answer 0 when it doesn't know.
size_t s_iThreads = std::max<size_t>(std::thread::hardware_concurrency(), 1);

Workers& Pool() {
    static Workers workers;
    static std::once_flag once;
    // The threads start at first use. One less than the cores, as the caller of a loop is the
    // other: 8 give 7 workers, and 1 still gives one, for background tasks.
    std::call_once(once, [] { workers.Start(std::max<size_t>(s_iThreads, 2) - 1); });
    return workers;
}

}  // namespace

void SetThreadCount(size_t count) {
    s_iThreads = std::max<size_t>(count, 1);
    Pool().Start(std::max<size_t>(s_iThreads, 2) - 1);  // one worker stays for background tasks
}

void ParallelFor(size_t count, size_t batch, const std::function<void(size_t, size_t)>& work) {
    batch = std::max<size_t>(batch, 1);
    // Rounded up: 10 indices in batches of 4 make 3 pieces, 0 to 4, 4 to 8 and 8 to 10.
    const size_t pieces = (count + batch - 1) / batch;
    if (pieces <= 1 || s_iThreads == 1) {
        if (count) work(0, count);
        return;
    }
    struct Shared {
        std::atomic<size_t> m_iNext = 0;
        std::atomic<size_t> m_iDone = 0;
        std::mutex m_Lock;
        std::condition_variable m_Finished;
        std::exception_ptr m_pError;  // the first; it ends its piece, not the others
        Calls m_ErrorCalls;
    };
    // A worker that comes too late finds no piece left and touches only what it shares.
    const auto shared = std::make_shared<Shared>();
    // A pointer to the caller's function is enough: it is used only for a piece that was taken,
    // and the caller waits for all pieces.
    const auto* pWork = &work;
    const auto help = [shared, pWork, pieces, batch, count] {
        // The atomic step gives each piece to one thread only.
        for (size_t piece; (piece = shared->m_iNext++) < pieces;) {
            try {
                (*pWork)(piece * batch, std::min(count, (piece + 1) * batch));
            } catch (...) {
                const std::lock_guard lock(shared->m_Lock);
                // The calls are taken along with the error, since the record belongs to the thread
                // that threw.
                if (!shared->m_pError) shared->m_ErrorCalls = Calls::OfLastThrow();
                if (!shared->m_pError) shared->m_pError = std::current_exception();
            }
            // Failed pieces count as done, else the caller would wait forever. The lock keeps the
            // notice from falling between the caller's check and its sleep.
            if (++shared->m_iDone == pieces) {
                const std::lock_guard lock(shared->m_Lock);
                shared->m_Finished.notify_all();
            }
        }
    };
    // Counts from 1 because the caller is one of the helpers: 8 threads and 3 pieces need 2 more.
    for (size_t i = 1; i < std::min(s_iThreads, pieces); ++i) Pool().Add(help, true);
    help();
    std::unique_lock lock(shared->m_Lock);
    shared->m_Finished.wait(lock, [&] { return shared->m_iDone == pieces; });
    if (!shared->m_pError) return;
    // Rethrowing doesn't pass __cxa_throw, so the worker's calls put here stay for the handler.
    Calls::OfLastThrow() = shared->m_ErrorCalls;
    std::rethrow_exception(shared->m_pError);
}

void FinishBackground() {
    Pool().Stop();
}

void RunInBackground(std::function<void()> task) {
    Pool().Add(
        [task = std::move(task)] {
            try {
                task();
            } catch (const std::exception& error) {
                Log::Error("in the background", error);
            }
        },
        false);
}

}  // namespace brakken
