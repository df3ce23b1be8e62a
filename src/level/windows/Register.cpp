#include "core/Register.h"
#include "config/TableFormat.h"
#include "level/guides/UICtrlNewGuide.h"
#include "level/onehit/OneHitWinData.h"
#include "level/onehit/UICtrlOneHitWinInstruction.h"
#include "level/praise/EmotionFullScreenEffect.h"
#include "level/windows/AdvertTag.h"
#include "level/windows/before/LevelKindTag.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "level/windows/before/UICtrlLevelRepayBase.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/end/AddMovesManager.h"
#include "level/windows/end/SaveDialogTable.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "level/windows/end/UICtrlGameComplete.h"
#include "level/windows/end/UICtrlGameCompleteFly.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/end/UICtrlGameRestart.h"
#include "level/windows/end/UICtrlHalfWayQuit.h"
#include "level/windows/end/UICtrlLevelPass.h"
#include "level/windows/end/UICtrlOutOfMove.h"
#include "level/windows/end/UICtrlSaveDialog.h"
#include "level/windows/end/UICtrlSkipComplete.h"
#include "level/windows/screen/UICtrlGame.h"
#include "level/windows/screen/UICtrlGameLite.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "level/windows/screen/UICtrlTarget.h"
#include "level/windows/WindowPanel.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAddFive>();
  windows.Add<UICtrlAddFiveRewardsGroup>();
  windows.Add<UICtrlAddFiveRewardsVerticalGroup>();
  windows.Add<UICtrlExtraMove>();
  windows.Add<UICtrlGame>();
  windows.Add<UICtrlGameComplete>();
  windows.Add<UICtrlGameCompleteFly>();
  windows.Add<UICtrlGameFailed>();
  windows.Add<UICtrlGameLite>();
  windows.Add<UICtrlGameRestart>();
  windows.Add<UICtrlHalfWayQuit>();
  windows.Add<UICtrlLevelPass>();
  windows.Add<UICtrlLevelRepayBase>();
  windows.Add<UICtrlMenuPlayBase>();
  windows.Add<UICtrlNewGuide>();
  windows.Add<UICtrlOneHitWinInstruction>();
  windows.Add<UICtrlOutOfMove>();
  windows.Add<UICtrlSaveDialog>();
  windows.Add<UICtrlSaveDialogAbyssalQuest>();
  windows.Add<UICtrlSaveDialogOneHitWin>();
  windows.Add<UICtrlSaveDialogOneShot>();
  windows.Add<UICtrlSaveDialogSuperCard>();
  windows.Add<UICtrlSettings>();
  windows.Add<UICtrlSkipComplete>();
  windows.Add<UICtrlTarget>();

  windows.AddItem<AddFiveRewardItem>();
  windows.AddItem<SaveDialogCommonAsset>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<EmotionFullScreenEffect>("EmotionFullScreenEffect");
  components.Add<AdvertTag>("AdvertTag");
  components.Add<LevelKindTag>("LevelKindTag");
  components.Add<UICtrlGameStateHandle>("UICtrlGameStateHandle");
});

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AddMovesTable", config::GameTable::AddMovesTableAsset);
  tables.Add("OneHitWinLevelTable", config::GameTable::OneHitWinLevelTableAsset);
  tables.Add("SaveDialogTable", config::GameTable::SaveDialogTableAsset);
  tables.AddOnDemand("NewbieGuideTable", config::GameTable::NewbieGuideTableAsset);
});

const core::Registration<EventPanelList> s_panels([](EventPanelList& panels) {
  panels.Add(EventPanelKind::LevelRepayTag, [](PopPositionType, engine::Node& place) {
    return UICtrlLevelRepayBase::IsDue() ? WindowPanel<UICtrlLevelRepayBase>::Open(place) : nullptr;
  });
});

}  // namespace level
