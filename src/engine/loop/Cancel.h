#pragma once
// Ends work together with its owner: a window, a level, a map.
#include <memory>

#include "engine/base/Guard.h"

namespace engine {

class CancelToken {
 public:
  bool IsCancelled() const { return m_flag && *m_flag; }
  explicit operator bool() const { return m_flag != nullptr; }  // whether it belongs to anybody

 private:
  friend class CancelSource;
  std::shared_ptr<const bool> m_flag;
};

// Owned by whatever the work belongs to. Cancels when it goes.
class CancelSource {
 public:
  CancelSource() : m_flag(std::make_shared<bool>(false)) {}
  ~CancelSource() { *m_flag = true; }
  CancelSource(const CancelSource&) = delete;
  CancelSource& operator=(const CancelSource&) = delete;
  void Cancel() { *m_flag = true, m_flag = std::make_shared<bool>(false); }  // and is ready for new work
  CancelToken Token() const {
    CancelToken token;
    token.m_flag = m_flag;
    return token;
  }

 private:
  std::shared_ptr<bool> m_flag;
};

}  // namespace engine
