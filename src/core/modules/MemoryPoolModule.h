#pragma once
// The game doesn't use this yet.
#include "core/modules/Module.h"
#include "engine/base/Fields.h"

namespace core {

enum class MemoryStrictCheckType {
  AlwaysEnable,
  OnlyEnableWhenDevelopment,
  OnlyEnableInEditor,
  AlwaysDisable,
};

// Chooses how strictly the memory pool checks what is given back.
class MemoryPoolModule : public Module {
 public:
  MemoryStrictCheckType m_EnableStrictCheck = MemoryStrictCheckType::AlwaysEnable;
  FIELDS(m_EnableStrictCheck)

  void OnStarted() override;
};

}  // namespace core
