#include "events/starterpacks/StarterPacks.h"

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/ShopEvents.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"

namespace events {

using player::User;
using shop::GiftBagManager;
using enum ENGiftBagType;
using enum home::enIconType;
using enum ui::UIPopDefinitionEnum;

static const shop::NoncyclicalSkuSwitchConfig& Switches() {
  return shop::SkuTimeIdCacheManager::Instance().GetNoncyclicalSkuSwitchConfig();
}

static bool HasBagBegun(ENGiftBagType type) {
  return User::Instance().GetGiftBagBeginTime(int(type)).Ticks() != 0;
}

static int DaysSince(const core::DateTime& time) {
  return core::TimeUtils::GetDiffTotalDays(User::Instance().AppTime, time);
}

static int DaysSinceBagBegan(ENGiftBagType type) {
  return DaysSince(User::Instance().GetGiftBagBeginTime(int(type)));
}

static bool HasTimeLeft(ENGiftBagType type) { return GiftBagManager::Instance().CheckIsUnlock(type); }

// ---------------------------------------------------------------- what they have in common

StarterPack::StarterPack(int activityId, ENGiftBagType type, ActivityDef def)
    : StartAtZoneForPeriodActivityManagerBase([&] {
        def.ActivityID = activityId;
        return std::move(def);
      }()),
      Type(type) {}

StarterPack& StarterPack::Offered() {
  switch (GiftBagManager::Instance().GetGiftType()) {
    case NewFriendGift_199:
      return NewFriendGiftBag199Mgr::Instance();
    case NewFriendGift_099:
      return NewFriendGiftBag099Mgr::Instance();
    case iceBag_099:
      return IceBreakManager::Instance();
    default:
      return FrontIceBreakGiftBagManager::Instance();
  }
}

double StarterPack::SecondsOffered() const { return GiftBagManager::Instance().CheckGiftBagLeftTime(Type); }

void StarterPack::OnBought(const shop::Purchase&) {
  SetStillOpen(false);
  EndOnPage();
}

const shop::GiftBagUnlockTableData* StarterPack::Row() const {
  return config::GameTable::GiftBagUnlockTableAsset.Lookup(int(Type));
}
bool StarterPack::HasBegun() const { return HasBagBegun(Type); }
int StarterPack::DaysSinceBegin() const { return DaysSinceBagBegan(Type); }
bool StarterPack::IsStillOpen() const { return User::Instance().GetGiftBagCurTimeStillOpenTag(int(Type)); }
void StarterPack::SetStillOpen(bool isOpen) {
  User::Instance().SetGiftBagCurTimeStillOpenTag(int(Type), isOpen);
}

void StarterPack::OpenBag() {
  User& user = User::Instance();
  GiftBagManager::Instance().OnSetUnlockGiftInfo(Type);
  if (user.GetGiftBagFirstBeginTime(int(Type)).Ticks() == 0)
    user.SetGiftBagFirstBeginTime(int(Type), user.AppTime);
  TryShowIcon();
}

void StarterPack::PopPage(ui::UIPopDefinitionEnum place, std::function<void()> onOpened) {
  ui::AutoPopConfig page = Def.Page.Create(place);
  page.Condition = [this] { return IsOpen(); };
  page.OpenCallback = std::move(onOpened);
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// The two smaller ones for new friends have a name of their own besides.
void StarterPack::ReportShown(const std::string& from) const {
  Offer::ReportShown(from);
  if (Type != NewFriendGift_199 && Type != NewFriendGift_099) return;
  analytics::Report("minifriend_package_show", {{"page_from", from == "icon" ? "icon" : "popup"}});
}

bool StarterPack::IsForNew() const {
  return Row() && Row()->IsPay == 0 && !HasBegun() && !User::Instance().IsPurchaseGood;
}

// ---------------------------------------------------------------- the new friend's

void Poster_NewFriend::RemoteValueGet() {
  for (StarterPack* pack : std::initializer_list<StarterPack*>{&NewFriendGiftBagManager::Instance(),
                                                               &NewFriendGiftBag199Mgr::Instance(),
                                                               &NewFriendGiftBag099Mgr::Instance()}) {
    home::HomePageIconManager::Instance().OnDynamicConservativeCheck(pack->CheckIconActive(),
                                                                     pack->IconType());
  }
}

NewFriendGiftBagManager::NewFriendGiftBagManager()
    : StarterPackOf(2, NewFriendGiftAll,
                    {.ActivityName = "new_friend_gift",
                     .IconType = enNewFriendGift,
                     .Page = PageOf<UICtrlNewFriendGift>(MAIN_NEW_FRIEND_GIFT)}) {}

bool NewFriendGiftBagManager::ExtraSwitch() const { return Switches().new_friend; }
bool NewFriendGiftBagManager::IsActive() const {
  return HasTimeLeft(Type) && !HasBagBegun(NewFriendGift_199) && !HasBagBegun(NewFriendGift_099);
}

std::vector<int> NewFriendGiftBagManager::ShopIds() const {
  const int first = int(NewFriendGiftLittle);
  return {first, first + 1, first + 2, int(Type)};
}

void NewFriendGiftBagManager::OnOpen() {
  if (!HasBegun() && ExtraSwitch()) OpenBag();
}

bool NewFriendGiftBagManager::IsPageDue() {
  return IsOpen() && !User::Instance().PeriodicActivityPopSwitch.get(Def.ActivityID);
}
void NewFriendGiftBagManager::OnPageShown() {
  User::Instance().PeriodicActivityPopSwitch.Set(true, Def.ActivityID);
}

// ---------------------------------------------------------------- the smaller one

template <class TPack>
static activities::PageEntry PackPageOf(ui::UIPopDefinitionEnum popId) {
  return {popId, [](ui::UIPopDefinitionEnum place) {
            return ui::AutoPopUIManager::CreateConfig<UICtrlBreakIce>(place, {&TPack::Instance()});
          }};
}

NewFriendGiftBag199Mgr::NewFriendGiftBag199Mgr()
    : StarterPackOf(3, NewFriendGift_199,
                    {.ActivityName = "new_friend_gift_199",
                     .IconType = enNewFriendGift199,
                     .Page = PackPageOf<NewFriendGiftBag199Mgr>(MAIN_NEW_FRIEND_GIFT)}) {}

bool NewFriendGiftBag199Mgr::ExtraSwitch() const { return Switches().mini_new_friend; }

bool NewFriendGiftBag199Mgr::IsIntervalValid() const {
  constexpr int kDays = 2;
  return Row() && HasBagBegun(NewFriendGiftAll) && (!HasBegun() || DaysSinceBegin() < kDays);
}
bool NewFriendGiftBag199Mgr::IsHeldBack() const {
  return NewFriendGiftBagManager::Instance().IsActive() || !ExtraSwitch() || User::Instance().IsPurchaseGood;
}

bool NewFriendGiftBag199Mgr::IsActive() const { return !IsHeldBack() && HasTimeLeft(Type); }

void NewFriendGiftBag199Mgr::OnOpen() {
  if (!IsIntervalValid() || IsHeldBack()) return;
  SetStillOpen(true);
  OpenBag();
  OpenPage();
}

// ---------------------------------------------------------------- the smallest

NewFriendGiftBag099Mgr::NewFriendGiftBag099Mgr()
    : StarterPackOf(4, NewFriendGift_099,
                    {.ActivityName = "new_friend_gift_099",
                     .IconType = enNewFriendGift099,
                     .Page = PackPageOf<NewFriendGiftBag099Mgr>(MAIN_NEW_FRIEND_GIFT)}) {
  core::EventDispatcher::AddListener(player::event::OnNewDay,
                                     engine::On<&NewFriendGiftBag099Mgr::OnNewDay>(this));
}

bool NewFriendGiftBag099Mgr::ExtraSwitch() const { return Switches().starter_bargain; }
bool NewFriendGiftBag099Mgr::IsHeldBack() const {
  return !Row() || !ExtraSwitch() || NewFriendGiftBagManager::Instance().IsActive() ||
         NewFriendGiftBag199Mgr::Instance().IsActive() || User::Instance().IsPurchaseGood;
}
bool NewFriendGiftBag099Mgr::IsActive() const { return !IsHeldBack() && HasTimeLeft(Type); }

// It comes some days after the one before, and again after a pause as long as it stays.
void NewFriendGiftBag099Mgr::OnNewDay() {
  constexpr int kDaysAfterLarger = 4, kHours = 24;
  if (IsHeldBack() || HasTimeLeft(Type)) return;
  const bool isFirstDue = IsForNew() && HasBagBegun(NewFriendGift_199) &&
                          DaysSinceBagBegan(NewFriendGift_199) >= kDaysAfterLarger;
  const bool isDueAgain = HasBegun() && DaysSinceBegin() > Row()->OpenHours / kHours;
  if (!isFirstDue && !isDueAgain) return;
  OpenBag();
  OpenPage();
}

// ---------------------------------------------------------------- in place of these: the first

FrontIceBreakGiftBagManager::FrontIceBreakGiftBagManager()
    : StarterPackOf(0, iceBag_299,
                    {.ActivityName = "front_ice_break",
                     .IconType = enFrontIceBreak,
                     .Page = PackPageOf<FrontIceBreakGiftBagManager>(MAIN_BREAKICE)}) {}

bool FrontIceBreakGiftBagManager::ExtraSwitch() const {
  return Switches().new_friend_benefits && !Switches().new_friend;
}
bool FrontIceBreakGiftBagManager::IsActive() const { return HasTimeLeft(Type) && !HasBagBegun(iceBag_099); }
void FrontIceBreakGiftBagManager::OnOpen() {
  if (HasBegun()) return;
  OpenBag();
  m_needPop = true;
}
void FrontIceBreakGiftBagManager::OnClose() {
  StarterPack::OnClose();
  m_needPop = false;
}

// It counts as one of the day's.
void FrontIceBreakGiftBagManager::ShowFrontIceBreakWindow() {
  PopPage(MAIN_BREAKICE, [this] {
    m_needPop = false;
    User::Instance().AddDailyWindowPopTimes(int(LOGIN_BREAKICE_ONE));
  });
}

// ---------------------------------------------------------------- and the one that returns

IceBreakManager::IceBreakManager()
    : StarterPackOf(1, iceBag_099,
                    {.ActivityName = "ice_break",
                     .IconType = enIceBreak,
                     .Page = PackPageOf<IceBreakManager>(MAIN_BREAKICE)}) {
  core::EventDispatcher::AddListener(player::event::OnNewDay, engine::On<&IceBreakManager::OnNewDay>(this));
  core::EventDispatcher::AddListener(shop::event::OnAnyPurchase,
                                     engine::On<&IceBreakManager::OnAnyPurchase>(this));
}

bool IceBreakManager::ExtraSwitch() const { return Switches().new_friend_benefits; }
bool IceBreakManager::IsHeldBack() const {
  return FrontIceBreakGiftBagManager::Instance().IsActive() || Switches().new_friend;
}
bool IceBreakManager::IsIntervalValid() const {
  return Row() && HasBegun() && (Row()->CurInterval() < 1 || DaysSinceBegin() >= Row()->CurInterval());
}
bool IceBreakManager::ExtraOpenCondition() {
  return Row() && (User::Instance().IceBreakCycleSwitch || IsStillOpen());
}

bool IceBreakManager::IsActive() const { return !IsHeldBack() && HasTimeLeft(Type); }

void IceBreakManager::OnOpen() {
  if (!IsIntervalValid() || !User::Instance().IceBreakCycleSwitch || IsHeldBack()) return;
  SetStillOpen(true);
  OpenBag();
}

int IceBreakManager::DaysToReturn() const {
  constexpr int kHours = 24;
  return Row()->CurInterval() + Row()->OpenHours / kHours + 1;
}

void IceBreakManager::OnNewDay() {
  if (!Row()) return;
  BeginForNewPlayers();
  if (User::Instance().IsPurchaseGood) ReturnForBuyers();
}

void IceBreakManager::BeginForNewPlayers() {
  constexpr int kDaysAfterFront = 2;
  User& user = User::Instance();
  if (IsForNew() && HasBagBegun(iceBag_299) && DaysSinceBagBegan(iceBag_299) >= kDaysAfterFront) OpenBag();
  const core::DateTime first = user.GetGiftBagFirstBeginTime(int(Type));
  if (user.IceBreakFirstDoneTag || first.Ticks() == 0 || DaysToReturn() >= DaysSince(first)) return;
  user.IceBreakCycleSwitch = true;
  user.IceBreakFirstDoneTag = true;
}

// On a Tuesday or Wednesday, to whoever hasn't bought for long.
void IceBreakManager::ReturnForBuyers() {
  constexpr int kTuesday = 2, kWednesday = 3;
  User& user = User::Instance();
  if (!user.IceBreakPurchaseCondition) {
    const int day = user.AppTime.Get().DayOfWeek();
    const int pause = shop::GoodsPurchaseInfoManager::Instance().GetLastPurchaseIntervalDaysInAppTime();
    if ((day != kTuesday && day != kWednesday) || pause < Row()->NotPurchaseRestartDay) return;
    user.IceBreakPurchaseCondition = true;
    user.IceBreakPrepareRestartCycleTag = true;
    OpenBag();
  } else if (user.IceBreakPrepareRestartCycleTag && DaysToReturn() < DaysSinceBegin()) {
    user.IceBreakCycleSwitch = true;
    user.IceBreakPrepareRestartCycleTag = false;
  }
}

void IceBreakManager::OnAnyPurchase() {
  User& user = User::Instance();
  user.IceBreakPrepareRestartCycleTag = false;
  user.IceBreakCycleSwitch = false;
  user.IceBreakPurchaseCondition = false;
}

// ---------------------------------------------------------------- what the player sees

std::string UICtrlBreakIce::OpenedBy() const {
  const auto place = GetPopID();
  return place == UNDEFINED ? "icon" : place == MAIN_BREAKICE ? "iconguide" : "popup_daily";
}

void UICtrlWaresBreakIceTwo::OnShow() {
  UICtrlWaresBase::OnShow();
  InitCommonClock(uiview->ClockRoot.Get(), StarterPack::Offered().SecondsOffered(), "Clock_New_Red");
}

}  // namespace events
