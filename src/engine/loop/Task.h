#pragma once
// Resumable work on the main loop.
//
//   Task<> UICtrlShop::ShowPacks(engine::CancelToken shown) {
//     co_await NextFrame();
//     co_await Seconds(0.5f);                       // scaled time; RealSeconds for the other clock
//     if (!co_await Until([this] { return m_ready; }, 3.0f)) ...   // false: three seconds passed
//     auto read = [file] { return ReadRows(file); };
//     auto rows = co_await OnPool(read);            // away from the main thread and back
//   }
//
// A task starts at once and runs to its first real wait; awaiting what is already done does not yield.
// A task that takes a CancelToken belongs to its owner: after every wait, of whatever kind, it goes on only
// while the owner lives. Cancelling unwinds the task, and whoever awaits it, quietly. A task that nobody
// awaits logs its failure. Take arguments by value; after a wait, look at your Refs again.
//
// g++ 12 destroys a closure twice when it is written inside the co_await itself. One that holds more than
// pointers and numbers (a text, a list, a shared_ptr) therefore gets a name first, as `read` above.
#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/loop/Cancel.h"

namespace engine {

void LogUnobserved(std::exception_ptr error);

// The loop resumes a wait when `ready` says so; asked once in each run of the tasks, in the order they came.
void ResumeWhen(std::coroutine_handle<> task, std::function<bool()> ready);

struct Wait {
  std::function<bool()> ready;
  CancelToken owner;
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> task) {
    ResumeWhen(task, [this] { return owner.IsCancelled() || ready(); });
  }
  void await_resume() const {
    if (owner.IsCancelled()) throw Cancelled{};
  }
};

struct WaitOrTimeout : Wait {
  bool* met;
  std::unique_ptr<bool> holder;
  bool await_resume() const { return Wait::await_resume(), *met; }
};

Wait NextFrame(CancelToken owner = {});
Wait Seconds(float seconds, CancelToken owner = {});
Wait RealSeconds(float seconds, CancelToken owner = {});
Wait Until(std::function<bool()> condition, CancelToken owner = {});
// True when the condition held, false when so many real seconds had passed first.
WaitOrTimeout Until(std::function<bool()> condition, float timeout, CancelToken owner = {});

namespace detail {

// After any wait: the owner is gone, no more code runs.
template <class A>
struct Guarded {
  A&& inner;
  const CancelToken& owner;
  bool await_ready() { return inner.await_ready(); }
  auto await_suspend(std::coroutine_handle<> h) { return inner.await_suspend(h); }
  decltype(auto) await_resume() {
    if (owner.IsCancelled()) throw Cancelled{};
    return inner.await_resume();
  }
};

struct PromiseBase {
  CancelToken owner;  // the coroutine's own CancelToken parameter, where it has one
  PromiseBase() = default;
  template <class... Params>
  explicit PromiseBase(const Params&... params) {
    (Keep(params), ...);
  }
  void Keep(const CancelToken& token) { owner = token; }
  template <class T>
  void Keep(const T&) {}
  template <class A>
  Guarded<A> await_transform(A&& awaited) {
    if constexpr (std::is_base_of_v<Wait, std::remove_cvref_t<A>>) {
      if (!awaited.owner) awaited.owner = owner;  // ends the wait as well, not only what follows it
    }
    return {std::forward<A>(awaited), owner};
  }

  std::coroutine_handle<> waiter;
  std::exception_ptr error;
  bool detached = false;

  std::suspend_never initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> self) noexcept {
      auto& promise = self.promise();
      if (promise.waiter) return promise.waiter;
      if (promise.detached) {
        if (promise.error) LogUnobserved(promise.error);
        self.destroy();
      }
      return std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
};

}  // namespace detail

template <class T = void>
class [[nodiscard]] Task {
 public:
  struct promise_type : detail::PromiseBase {
    using PromiseBase::PromiseBase;
    std::optional<T> value;
    Task get_return_object() { return Task(Handle::from_promise(*this)); }
    template <class U>
    void return_value(U&& v) {
      value.emplace(std::forward<U>(v));
    }
    T Take() { return std::move(*value); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  Task(Task&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
  Task& operator=(Task&& other) noexcept {
    Start();
    m_handle = std::exchange(other.m_handle, {});
    return *this;
  }
  ~Task() { Start(); }

  bool IsDone() const { return !m_handle || m_handle.done(); }
  bool await_ready() const { return m_handle.done(); }
  void await_suspend(std::coroutine_handle<> waiter) { m_handle.promise().waiter = waiter; }
  T await_resume() {
    if (m_handle.promise().error) std::rethrow_exception(m_handle.promise().error);
    return m_handle.promise().Take();
  }
  // Lets the task run on by itself: ShowPacks(token).Start();
  void Start() {
    auto h = std::exchange(m_handle, {});
    if (!h) return;
    if (!h.done()) {
      h.promise().detached = !h.promise().waiter;
      return;
    }
    if (h.promise().error && !h.promise().waiter) LogUnobserved(h.promise().error);
    h.destroy();
  }

 private:
  explicit Task(Handle h) : m_handle(h) {}
  Handle m_handle;
};

template <>
struct Task<void>::promise_type : detail::PromiseBase {
  using PromiseBase::PromiseBase;
  Task get_return_object();
  void return_void() {}
  void Take() {}
};
inline Task<void> Task<void>::promise_type::get_return_object() { return Task(Handle::from_promise(*this)); }

// Something that will be known later, set once by whoever finds out. Copies share the one result.
template <class T>
class Completion {
 public:
  bool IsSet() const { return m_result->has_value(); }
  bool Set(T value) {  // false when it was set before; the first result stays
    if (IsSet()) return false;
    m_result->emplace(std::move(value));
    return true;
  }
  Task<T> Get([[maybe_unused]] CancelToken owner = {}) const {
    auto result = m_result;
    auto isSet = [result] { return result->has_value(); };
    if (!isSet()) co_await Until(isSet);
    co_return **result;
  }

 private:
  std::shared_ptr<std::optional<T>> m_result = std::make_shared<std::optional<T>>();
};

// Runs work on the thread pool. Never touches engine objects there.
void RunOnPool(std::function<void()> work);
// Runs work on the main thread, in its next run of the tasks. May be called from any thread.
void RunOnMain(std::function<void()> work);
// Waits for all work begun on the pool. At the end of the program.
void FinishPool();

// Work on the pool, awaited on the main thread; a failure there is thrown here.
template <class Work>
auto OnPool(Work work, [[maybe_unused]] CancelToken owner = {}) -> Task<decltype(work())> {
  using Result = decltype(work());
  struct State {
    std::conditional_t<std::is_void_v<Result>, char, std::optional<Result>> result{};
    std::exception_ptr error;
    std::atomic<bool> done = false;
  };
  auto state = std::make_shared<State>();
  RunOnPool([state, work = std::move(work)]() mutable {
    try {
      if constexpr (std::is_void_v<Result>) {
        work();
      } else {
        state->result.emplace(work());
      }
    } catch (...) {
      state->error = std::current_exception();
    }
    state->done = true;
  });
  auto isDone = [state] { return state->done.load(); };
  co_await Until(isDone);
  if (state->error) std::rethrow_exception(state->error);
  if constexpr (!std::is_void_v<Result>) co_return std::move(*state->result);
}

void RunTasks();   // by the loop
void DropTasks();  // by Loop::Reset

}  // namespace engine
