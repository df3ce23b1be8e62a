/*
 * Holds the closed flag by which Run refuses new work and the count by which it notices a
 * cancellation since its start.
 */
#include "core/RunOnThreadPoolSafe.h"

namespace core {
namespace {

std::atomic<int> s_cancels = 0;  // so far
std::atomic<bool> s_closed = false;

}  // namespace

void RunOnThreadPoolSafe::CancelAll() {
  s_closed = true;
  ++s_cancels;
}

// The count stays as it is, so work from before the quit is still cancelled.
void RunOnThreadPoolSafe::Reset() { s_closed = false; }

int RunOnThreadPoolSafe::StartOrThrow() {
  if (s_closed) throw engine::Cancelled();
  return s_cancels;
}

void RunOnThreadPoolSafe::ThrowIfCancelled(int cancels) {
  if (s_cancels != cancels) throw engine::Cancelled();
}

}  // namespace core
