#include "core/Register.h"

#include "core/BehaviourSingle.h"
#include "core/DebugView.h"
#include "core/effects/GrayEffect.h"
#include "core/effects/Mirror.h"
#include "core/effects/SpriteMirror.h"
#include "core/effects/UIColorEffect.h"
#include "core/http/RemoteDownloadDemo.h"
#include "core/modules/FsmManager.h"
#include "core/modules/MemoryPoolModule.h"
#include "core/modules/Procedure.h"
#include "core/profiling/FPSInfoGUI.h"
#include "engine/content/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"

namespace core {

void RegisterComponents() {
  engine::RegisterComponent<DebugView>("DebugView");
  engine::RegisterComponent<DontDestroy>("DontDestroy");
  engine::RegisterComponent<FPSInfoGUI>("FPSInfoGUI");
  engine::RegisterComponent<FsmModule>("FsmModule");
  engine::RegisterComponent<GrayEffect>("GrayEffect");
  engine::RegisterComponent<MemoryPoolModule>("MemoryPoolModule");
  engine::RegisterComponent<Mirror>("Mirror");
  engine::RegisterComponent<ProcedureModule>("ProcedureModule");
  engine::RegisterComponent<RemoteDownloadDemo>("RemoteDownloadDemo");
  engine::RegisterComponent<SpriteMirror>("SpriteMirror");
  engine::RegisterComponent<UIColorEffect>("UIColorEffect");
}

}  // namespace core
