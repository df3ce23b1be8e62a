#include "core/Register.h"

#include "areas/AreaDust.h"
#include "areas/LeavesOfPlace.h"
#include "areas/MiniBuildManager.h"
#include "areas/MiniBuildTables.h"
#include "areas/SpineAnimationManager.h"
#include "areas/StageSides.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "areas/UICtrlAreasFinish.h"
#include "areas/UICtrlAreasItem.h"
#include "areas/UICtrlCurrencyTips.h"
#include "areas/UICtrlMiniBuildDialog.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "areas/UICtrlMiniBuildNewHand.h"
#include "areas/UICtrlMiniBuildUnlock.h"
#include "areas/UICtrlTabAreas.h"
#include "config/TableFormat.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerMiniBuild.pb.h"
#include "rewards/DelayRewardManager.h"
#include "ui/core/WindowList.h"

namespace areas {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("MiniBuildTable", MiniBuildTableAsset);
  tables.Add("MiniBuildAreasTable", MiniBuildAreasTableAsset);
  tables.Add("MiniBuildAreasConsumeTable", MiniBuildAreasConsumeTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAreasBuildVideo>();
  windows.Add<UICtrlAreasFinish>();
  windows.Add<UICtrlAreasItem>();
  windows.Add<UICtrlCurrencyTips>();
  windows.Add<UICtrlMiniBuildDialog>();
  windows.Add<UICtrlMiniBuildNew>();
  windows.Add<UICtrlMiniBuildNewHand>();
  windows.Add<UICtrlMiniBuildUnlock>();
  windows.Add<UICtrlTabAreas>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<AreaDust>("AreaDust");
  components.Add<LeavesOfPlace>("LeavesOfPlace");
  components.Add<StageSides>("StageSides");
  components.Add<SpineAnimationManager>("SpineAnimationManager");
  components.Add<SpineAnimationManager_App1>("SpineAnimationManager_App1");
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("build_task_total", [] { return std::to_string(MiniBuildManager::Instance().FinishTaskCount()); });
  rows.Add("build_consume_total",
           [] { return std::to_string(MiniBuildManager::Instance().SpentCurrency()); });
});

namespace {

using Game::Proto::ConfServerMiniBuildInfo, Game::Proto::ConfServerMiniBuildUpgradeInfo;
using player::User;

// As with coins, those that still fly to their counter are the player's, too.
int DiamondsOnTheirWay() {
  return rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Diamond);
}

void FillAreas(ConfServerMiniBuildInfo& record) {
  const User& user = User::Instance();
  record.set_currencycount(user.MiniBuildCurrencyCount + DiamondsOnTheirWay());
  record.set_curareasid(user.MiniBuildCurAreasId);
  record.set_areasfinishbuild(int(user.MiniBuildFinishBuild.Get().Words().front()));
  record.set_finishareas(user.MiniBuildFinishAreas);
  record.set_currencytype(user.MiniBuildCurrencyType);
  record.set_buildtaskid(user.MiniBuildCurFinishBuildTask);
  record.set_order(user.MiniBuildAreasOrder);
  record.set_guidestep(user.MiniBuildGuideStep);
  record.set_isgreeted(user.MiniBuildCurAreaIsPlayOpenDialog == 1);
}

// What is built here is never taken down.
bool IsFurtherHere(const ConfServerMiniBuildInfo& record) {
  const User& user = User::Instance();
  if (record.finishareas().size() < user.MiniBuildFinishAreas->size()) return true;
  if (record.curareasid() != user.MiniBuildCurAreasId) return false;
  const core::BitsArray there(std::vector{uint32_t(record.areasfinishbuild())});
  int builtHere = 0, builtThere = 0;
  for (const MiniBuildTaskConfigData& task :
       MiniBuildManager::Instance().GetBuildListByAreasId(record.curareasid())) {
    builtHere += user.MiniBuildFinishBuild.get(task.Cfg->BuildId - 1);
    builtThere += there.get(task.Cfg->BuildId - 1);
  }
  return builtThere < builtHere;
}

void TakeBuildings(const ConfServerMiniBuildInfo& record) {
  User& user = User::Instance();
  user.MiniBuildCurAreasId = record.curareasid();
  user.MiniBuildFinishBuild.Copy(record.areasfinishbuild());
  user.MiniBuildFinishAreas = record.finishareas();
  user.MiniBuildCurrencyType = record.currencytype();
  user.MiniBuildCurFinishBuildTask = record.buildtaskid();
  if (record.order() != 0) user.MiniBuildAreasOrder = record.order();
  user.MiniBuildCurAreaIsPlayOpenDialog = record.isgreeted();
}

// 0, 1, 2, and then -1 and -2.
void TakeGuide(const ConfServerMiniBuildInfo& record) {
  const auto place = [](int step) { return step < 0 ? 2 - step : step; };
  const int there = record.has_guidestep() ? record.guidestep() : -1;
  User& user = User::Instance();
  if (place(there) > place(user.MiniBuildGuideStep)) user.MiniBuildGuideStep = there;
}

// Diamonds buy nothing but buildings: what is held and what stands there have been won together. So whoever has won
// more counts, whoever has built more, and what isn't built yet is left to spend.
void TakeAreas(const ConfServerMiniBuildInfo& record) {
  User& user = User::Instance();
  TakeGuide(record);
  if (record.curareasid() == 0) return;
  const auto spent = [] { return MiniBuildManager::Instance().SpentCurrency(); };
  ConfServerMiniBuildInfo own;
  FillAreas(own);
  const bool isFurtherHere = IsFurtherHere(record);
  const int wonHere = own.currencycount() + spent();
  TakeBuildings(record);
  const int wonThere = record.currencycount() + spent();
  if (isFurtherHere) TakeBuildings(own);
  user.MiniBuildCurrencyCount = std::max(0, std::max(wonHere, wonThere) - spent() - DiamondsOnTheirWay());
}

}  // namespace

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::UserDataType;
  using enum storage::CsDataPriority;
  records.Add<ConfServerMiniBuildInfo>({UserDataType::minibuild, First, First, 1}, &FillAreas, &TakeAreas);
  records.Add<ConfServerMiniBuildUpgradeInfo>(
      {UserDataType::minibuild_upgrade, First, First, 0},
      [](ConfServerMiniBuildUpgradeInfo& record) { record.set_upgradeversion(0); },
      [](const ConfServerMiniBuildUpgradeInfo& record) {
        User::Instance().MiniBuildUpgradeVersion = record.upgradeversion();
      });
});

}  // namespace areas
