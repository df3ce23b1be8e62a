/*
 * Enters this folder's windows, the tag component and one event panel in their lists, through
 * namespace-scope objects that are each given a callback to fill a list.
 */
#include "core/Register.h"
#include "level/windows/before/LevelKindTag.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "level/windows/before/UICtrlLevelRepayBase.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/EventPanels.h"
#include "level/windows/WindowPanel.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlExtraMove>();
  windows.Add<UICtrlLevelRepayBase>();
  windows.Add<UICtrlMenuPlayBase>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<LevelKindTag>("LevelKindTag");
});

const core::Registration<EventPanelList> s_panels([](EventPanelList& panels) {
  // The answer is null while the tag isn't due, so nothing is opened then. The position isn't
  // looked at: the same rule holds wherever the panel is asked for.
  panels.Add(EventPanelKind::LevelRepayTag, [](PopPositionType, engine::Node& place) {
    return UICtrlLevelRepayBase::IsDue() ? WindowPanel<UICtrlLevelRepayBase>::Open(place) : nullptr;
  });
});

}  // namespace level
