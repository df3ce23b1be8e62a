/*
 * Turns the choice made in the scene into the memory pool's single switch for strict checks when
 * the module starts.
 */
#include "core/modules/MemoryPoolModule.h"

#include "core/DebugView.h"
#include "core/FrameworkLog.h"
#include "core/MemoryPool.h"

namespace core {

void MemoryPoolModule::OnStarted() {
  // OnlyEnableInEditor matches neither case and so gives false, as AlwaysDisable does.
  bool strict =
      m_EnableStrictCheck == MemoryStrictCheckType::AlwaysEnable ||
      (m_EnableStrictCheck == MemoryStrictCheckType::OnlyEnableWhenDevelopment && DebugView::IsLogCompiled);
  MemoryPool::SetEnableStrictCheck(strict);
  if (!strict) return;
  FrameworkLog::Info(
      "Strict checking is enabled for the Memory Pool. It will drastically affect the performance.");
}

}  // namespace core
