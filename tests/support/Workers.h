#pragma once
// Shares work out among processes: the game has but one board, and one player. Each answers with a plain struct.
//
//   ShareOut<Outcome>(games.size(), [&](size_t i) { return Play(games[i]); }, [&](const Outcome& each) { ... });
//
// Answers come in any order. A process that breaks down takes along what it had still to do.
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <thread>
#include <type_traits>
#include <utility>
#include <vector>

#include "support/TemporaryFolder.h"

namespace tests {

inline size_t WorkerCount() {
  const char* jobs = std::getenv("JOBS");  // where others need the processor, too
  return std::max(1u, jobs ? unsigned(std::atoi(jobs)) : std::thread::hardware_concurrency());
}

template <class Outcome, class Work, class Take>
void ShareOut(size_t count, Work work, Take take) {
  static_assert(std::is_trivially_copyable_v<Outcome>);
  const size_t step = WorkerCount();
  std::vector<pollfd> ends;
  for (size_t first = 0; first < step; ++first) {
    int pipes[2];
    if (pipe(pipes) != 0) throw std::runtime_error("no pipe to a process that works");
    if (fork() != 0) {
      close(pipes[1]);
      ends.push_back({.fd = pipes[0], .events = POLLIN, .revents = 0});
      continue;
    }
    close(pipes[0]);
    {
      const TemporaryFolder player;
      for (size_t i = first; i < count; i += step) {
        const Outcome outcome = work(i);
        if (write(pipes[1], &outcome, sizeof outcome) != sizeof outcome) break;
      }
    }
    _exit(0);
  }
  // Whichever has something to say: a pipe that is full holds up its process.
  for (size_t open = ends.size(); open > 0 && poll(ends.data(), ends.size(), -1) > 0;) {
    for (pollfd& end : ends) {
      if (end.revents == 0) continue;
      if (Outcome outcome; read(end.fd, &outcome, sizeof outcome) == sizeof outcome) {
        take(outcome);
      } else {
        close(std::exchange(end.fd, -1));  // poll leaves it out from now on
        --open;
      }
    }
  }
  while (wait(nullptr) > 0) {}
}

}  // namespace tests
