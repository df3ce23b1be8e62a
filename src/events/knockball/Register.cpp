#include "core/Register.h"
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "engine/content/Template.h"
#include "events/knockball/game/KnockBallBlockPanel.h"
#include "events/knockball/game/KnockBallCannonBall.h"
#include "events/knockball/game/KnockBallDebris.h"
#include "events/knockball/game/KnockBallEditorPlayHost.h"
#include "events/knockball/game/KnockBallObstacle.h"
#include "events/knockball/game/KnockBallPuff.h"
#include "events/knockball/game/KnockBallSmoke.h"
#include "events/knockball/KnockBallTables.h"
#include "events/knockball/ui/KnockBallWindows.h"
#include "events/knockball/ui/UICtrlKnockBallActivityMain.h"
#include "events/knockball/ui/UICtrlKnockBallRewardItem.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("KnockBallItemConfigTable", config::GameTable::KnockBallItemConfigTableAsset);
  tables.Add("KnockBallLevelRewardTable", config::GameTable::KnockBallLevelRewardTableAsset);
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<KnockBallBlockPanel>("KnockBallBlockPanel");
  components.Add<KnockBallCannon>("KnockBallCannon");
  components.Add<KnockBallCannonBall>("KnockBallCannonBall");
  components.Add<KnockBallDebris>("KnockBallDebris");
  components.Add<KnockBallEditorPlayHost>("KnockBallEditorPlayHost");
  components.Add<KnockBallFragileItem>("KnockBallFragileItem");
  components.Add<KnockBallItem>("KnockBallItem");
  components.Add<KnockBallMapRoot>("KnockBallMapRoot");
  components.Add<KnockBallObstacle>("KnockBallObstacle");
  components.Add<KnockBallPuff>("KnockBallPuff");
  components.Add<KnockBallSmoke>("KnockBallSmoke");
  components.Add<KnockBallViewportInput>("KnockBallViewportInput");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconKnockBallActivity>();
  windows.Add<UICtrlKnockBallActivityMain>();
  windows.Add<UICtrlKnockBallItemInstruction>();
  windows.Add<UICtrlKnockBallLevelResult>();
  windows.Add<UICtrlKnockBallRewardItem>();
  windows.Add<UICtrlKnockBallStreakBonus>();
  windows.AddItem<KnockBallProgress>();
  windows.AddItem<KnockBallProgressItem>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<KnockBallActivityManager, UICtrlIconKnockBallActivity>();
});

}  // namespace events
