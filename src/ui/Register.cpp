#include "ui/Register.h"

#include "config/TableFormat.h"
#include "engine/draw/Material.h"
#include "ui/core/PlainWindow.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIList.h"
#include "ui/core/ViewData.h"
#include "ui/core/WindowList.h"
#include "ui/popups/PopupStepAnim.h"
#include "ui/widgets/ButtonScale.h"
#include "ui/widgets/CenteredTwoItemLayoutGroup.h"
#include "ui/widgets/CollectEffectMono.h"
#include "ui/widgets/CommonActivityClock.h"
#include "ui/widgets/Controller.h"
#include "ui/widgets/GUICircleProgress.h"
#include "ui/widgets/GUICurveHeadProgress.h"
#include "ui/widgets/GUIFillProgressBar.h"
#include "ui/widgets/GUINamesAdapter.h"
#include "ui/widgets/GUIProgress.h"
#include "ui/widgets/GUISimpleProgressBar.h"
#include "ui/widgets/GUISliceProgressBar.h"
#include "ui/widgets/GUIUnevenProgressBar.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/TextHelpers.h"
#include "ui/widgets/UIEffectAutoDisableOnScale.h"
#include "ui/widgets/UIItemSelfInfo.h"

// The folders with windows. One that a partial build leaves out (-DONLY) is null here, hence weak.
namespace home {
[[gnu::weak]] void RegisterWindows(ui::WindowList& windows);
}
namespace level {
[[gnu::weak]] void RegisterWindows(ui::WindowList& windows);
}

namespace ui {

void RegisterPopups(WindowList& windows);

void RegisterComponents() {
  using engine::RegisterComponent;
  RegisterComponent<GUIButton>("Button");
  RegisterComponent<SimpleTextMeshPro>("Text");

  RegisterComponent<ButtonScale>("ButtonScale");
  RegisterComponent<CenteredTwoItemLayoutGroup>("CenteredTwoItemLayoutGroup");
  RegisterComponent<CollectEffectMono>("CollectEffectMono");
  RegisterComponent<ControlActive>("ControlActive");
  RegisterComponent<ControlColor>("ControlColor");
  RegisterComponent<ControlImage>("ControlImage");
  RegisterComponent<ControlImageMaterail>("ControlImageMaterail");
  RegisterComponent<Controller>("Controller");
  RegisterComponent<ControlTransform>("ControlTransform");
  RegisterComponent<GDPRHyperlinks>("GDPRHyperlinks");
  RegisterComponent<GUIButtonCustomScale>("GUIButtonCustomScale");
  RegisterComponent<GUICircleProgress>("GUICircleProgress");
  RegisterComponent<GUIFillProgressBar>("GUIFillProgressBar");
  RegisterComponent<GUINamesAdapter>("GUINamesAdapter");
  RegisterComponent<GUIProgress>("GUIProgress");
  RegisterComponent<GUISimpleProgressBar>("GUISimpleProgressBar");
  RegisterComponent<GUISliceProgressBar>("GUISliceProgressBar");
  RegisterComponent<GUITextMeshProGroup>("GUITextMeshProGroup");
  RegisterComponent<GUIUnevenProgressBar>("GUIUnevenProgressBar");
  RegisterComponent<PopupStepAnim>("PopupStepAnim");
  RegisterComponent<TMPWidthConstraint>("TMPWidthConstraint");
  RegisterComponent<TopSafeAreaAdapter>("TopSafeAreaAdapter");
  RegisterComponent<UICenterHelper>("UICenterHelper");
  RegisterComponent<UIEffectAutoDisableOnScale>("UIEffectAutoDisableOnScale");
  RegisterComponent<UIInstructionAdapter>("UIInstructionAdapter");
  RegisterComponent<UIList>("UIList");
  RegisterComponent<UITextColor>("UITextColor");
  ViewData::Register();
  PlainWindow::Register();
  WindowList::All().AddItem<CommonActivityClock>();
  WindowList::All().AddItem<GUICurveHeadProgress>();
  WindowList::All().AddItem<UIItemSelfInfo>();
  for (auto* folder : {&RegisterPopups, &home::RegisterWindows, &level::RegisterWindows}) {
    if (folder) folder(WindowList::All());
  }
}

void RegisterTables(config::TableList& tables) {
  tables.Add("UICtrlConfig", config::GameTable::UICtrlConfigTableAsset);
}

}  // namespace ui
