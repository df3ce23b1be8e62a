/*
 * Names this folder's components for templates and runs the lists of all folders. The static
 * object only links its function into a chain while statics are initialised; nothing reaches the
 * engine until RegisterComponents walks that chain.
 */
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
#include "core/Registration.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"

namespace core {

// The strings are independent of the class names: when a class is renamed, its string has to stay
// as long as a template uses it.
const Registration<ComponentList> s_components([](ComponentList& components) {
  components.Add<DebugView>("DebugView");
  components.Add<DontDestroy>("DontDestroy");
  components.Add<FPSInfoGUI>("FPSInfoGUI");
  components.Add<FsmModule>("FsmModule");
  components.Add<GrayEffect>("GrayEffect");
  components.Add<MemoryPoolModule>("MemoryPoolModule");
  components.Add<Mirror>("Mirror");
  components.Add<ProcedureModule>("ProcedureModule");
  components.Add<RemoteDownloadDemo>("RemoteDownloadDemo");
  components.Add<SpriteMirror>("SpriteMirror");
  components.Add<UIColorEffect>("UIColorEffect");
});

void RegisterComponents() {
  ComponentList components;
  // The list holds no data, as Add passes straight on to the engine, so a local one is enough.
  Registration<ComponentList>::FillAll(components);
}

}  // namespace core
