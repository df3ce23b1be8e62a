// On some days of the later weeks the packs of an hour hold more cards. The hour begins when the player is there.
#include <algorithm>
#include <cmath>
#include <random>

#include "cards/CollectCardsMgr.h"
#include "cards/ui/CardWindows.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/time/TimeUtils.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/PopOrder.h"

namespace cards {

using core::DateTime;
using player::User;

// Counted back from the end of the season, which is that of week 8; 0 before week 1.
int CollectCardsMgr::GetCurrentWeekNum() const {
  const double left = RemainTime();
  const int week = 8 - int(std::floor(left / core::TimeUtils::Week2Second));
  return left < 0 || week < 1 ? 0 : week;
}

// Each day of a season has one of its own.
int CollectCardsMgr::GetCurrentWeekDay() const {
  return User::Instance().AppTime.Get().DayOfWeek() + 10 * GetCurrentWeekNum();
}

// The same days on all phones.
bool CollectCardsMgr::IsXLDay() {
  const auto& rows = config::GameTable::CollectCardXLRandomTable.Rows();
  const int week = GetCurrentWeekNum();
  if (week <= 2 || rows.empty()) return false;
  if (week != Data().XLWeekNum || Data().XLDayConfigID < 1) {
    std::minstd_rand random(uint32_t(week + 10 * GetCollectCardLoopNum()));
    const size_t others = rows.size() - 1;
    Data().XLWeekNum = week;
    Data().XLDayConfigID = rows[others ? 1 + random() % others : 0].id;
  }
  const auto* row = config::GameTable::CollectCardXLRandomTable.Lookup(Data().XLDayConfigID.Get());
  return row && std::ranges::count(row->WeekIndexs, User::Instance().AppTime.Get().DayOfWeek()) > 0;
}

bool CollectCardsMgr::IsXLWeek() { return GetXLRemainTime() > 0; }

constexpr int kHour = core::TimeUtils::Hour2Second;

// A clock that was set back makes the hour no longer.
static double LeftOfHour() {
  DateTime end;
  if (!DateTime::TryParse(CollectCardsData::Instance().XLEndTime.Get(), end)) return 0;
  const double left = (end - User::Instance().AppTime.Get()).TotalSeconds();
  return left > 0 && left <= kHour ? left : 0;
}

// It goes on past midnight, and while newer pictures are to come.
double CollectCardsMgr::GetXLRemainTime() {
  constexpr int kUnlockLevel = 200;
  using config::GlobalTableID::CollectCardsXLUnlockLevel;
  const int unlockLevel = config::GameTable::GlobalConfigAsset.Param(CollectCardsXLUnlockLevel, kUnlockLevel);
  if (!IsBegun() || User::Instance().MaxLevel < unlockLevel) return 0;
  if (LeftOfHour() <= 0 && IsRunning() && IsXLDay() && Data().XLDayInWeek != GetCurrentWeekDay()) {
    Data().XLDayInWeek = GetCurrentWeekDay();
    Data().XLEndTime = User::Instance().AppTime.Get().AddSeconds(kHour).ToString("yyyy-MM-dd HH:mm:ss");
  }
  return LeftOfHour();
}

double CollectCardsMgr::GetAnnouncedXLTime() {
  const double left = GetXLRemainTime();
  return Data().alreadyGetFirstXlPackList.Contains(Data().XLDayInWeek) ? left : 0;
}

// It is announced once, at home.
void CollectCardsMgr::Tick() {
  constexpr auto kPlace = ui::UIPopDefinitionEnum::MAIN_COLLECT_XL_CARDS_POP;
  auto& announced = Data().alreadyGetFirstXlPackList;
  if (!Data().CollectionStartGuideShow || !User::Instance().AppTimeIsValid || !IsXLWeek() || !IsRunning())
    return;
  const int day = Data().XLDayInWeek;  // on which it began
  if (announced.Contains(day) || ui::AutoPopUIManager::Instance().HasPop(kPlace)) return;
  auto pop = ui::AutoPopUIManager::CreateConfig<UICtrlXLCardPop>(kPlace);
  ui::PutByEnd(pop, GetXLRemainTime());
  pop.Condition = [this] { return IsXLWeek(); };
  pop.CompleteCallback = [&announced, day] {
    if (!announced.Contains(day)) announced.Add(day);
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

}  // namespace cards
