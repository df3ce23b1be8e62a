#pragma once
// A flag that is set for as long as this lives, however the block or the task ends:
//
//   if (m_isAsking) co_return;
//   const core::While isAsking(m_isAsking);
namespace core {

struct While {
  explicit While(bool& flag) : flag(flag) { flag = true; }
  ~While() { flag = false; }
  While(const While&) = delete;
  bool& flag;
};

}  // namespace core
