#pragma once

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

/// Does work(0), work(1) … work(count - 1) on all cores at once, in any order, and returns when all of it is done.
/// Throws what one of them threw.
template <class Work>
void SideBySide(std::size_t count, const Work& work) {
    if (count == 0) return;
    std::atomic<std::size_t> next = 0;
    std::exception_ptr failure;
    std::mutex lock;
    const auto take = [&] {
        for (std::size_t i = next++; i < count; i = next++) {
            try {
                work(i);
            } catch (...) {
                const std::scoped_lock hold(lock);
                failure = std::current_exception();
            }
        }
    };
    {
        const std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
        std::vector<std::jthread> helpers(std::min(count, cores) - 1);  // their end is waited for, whatever happens
        for (auto& helper : helpers) helper = std::jthread(take);
        take();
    }
    if (failure) std::rethrow_exception(failure);
}

}  // namespace engine
