#include "activities/ActivityManagerBase.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "core/time/Countdown.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"
#include "ui/popups/PopOrder.h"

namespace activities {

using assets::AssetManager;
using home::HomePageIconManager;
using player::User;
using ui::AutoPopUIManager;

namespace {

constexpr int kLevelsAhead = 10;   // so many levels before it opens, its content is fetched
constexpr int kDownloadTime = 90;  // seconds after which one that never answered is begun again

}  // namespace

struct ActivityManagerBase::Download {
  size_t missing = 0;
  int secondsLeft = kDownloadTime;
  bool hasFailed = false;
};

// ---------------------------------------------------------------- whether it is there

bool ActivityManagerBase::IsActivityOpenByTime() const {
  return m_record.IsRunning() && User::Instance().MaxLevel >= OpenLevel();
}
bool ActivityManagerBase::IsOpen() { return IsUnderWay() && IsExistDataAndLoadRes(); }
bool ActivityManagerBase::IsRunning() { return State() == ActivityState::ON && IsOpen(); }

double ActivityManagerBase::RemainTime() const {
  const bool hasEnded = m_record.IsRunning() && State() != ActivityState::ON;
  return hasEnded ? -1 : SecondsLeft();
}
std::string ActivityManagerBase::RemainTimeUIString() const {
  return core::TimeUtils::GetFormatCountDownStr(RemainTime());
}

// ---------------------------------------------------------------- its run

void ActivityManagerBase::Init(bool isUpgraded) {
  FindTimes();
  if (isUpgraded) OnUpgrade();
}

bool ActivityManagerBase::IsItsTime() const { return IsActivityOpenByTime() || GetSecondsToNextOpen() == 0; }

void ActivityManagerBase::OnSecond(bool isLevelPlayed) {
  CheckDownload();
  Tick();
  CheckState(isLevelPlayed);
  if (User::Instance().AppTimeIsValid && std::exchange(m_isReadyPutOff, false) &&
      State() == ActivityState::ON)
    Resume();
}

void ActivityManagerBase::GoTo(OutActivityStateInfo next) {
  const ActivityState state = State();
  const bool isSettling = state == ActivityState::SETTLE && !m_record.IsSettleFinish();
  if (next.State == state) return;
  switch (next.State) {
    case ActivityState::None:
      return m_record.SetState(ActivityState::None);
    case ActivityState::ON:
      if (isSettling || !User::Instance().AppTimeIsValid) return;
      m_record.SetOpened(User::Instance().AppTime, next.LoopNum);
      return OpenActivity();
    case ActivityState::OFF:
      if (isSettling) return;
      m_record.SetClosed(User::Instance().AppTime);
      if (state != ActivityState::None) CloseActivity();  // else another one runs in its place
      return OnTimesEnd();
    case ActivityState::WAIT_SETTLE:
      m_record.SetState(ActivityState::WAIT_SETTLE);
      return OnWaitSettle();
    case ActivityState::SETTLE:
      m_record.SetState(ActivityState::SETTLE);
      return SettleActivity();
  }
}

void ActivityManagerBase::OpenActivity() {
  m_isPageKept = false;
  OnOpen();
  TryShowIcon();
  core::EventDispatcher::Notify(event::OnActivityOpened, Def.ActivityID);
  Resume();
}

void ActivityManagerBase::Resume() {
  if (State() == ActivityState::SETTLE) return SettleActivity();
  // Offline its end may not be certain yet (CertainEnd.h): it invites nobody any more.
  m_isReadyPutOff = !User::Instance().AppTimeIsValid && RemainTime() < 1;
  if (IsOpen() && !m_isReadyPutOff) OnReady();
}

// What was won is shown with the event's own content: until that is there, the event waits.
void ActivityManagerBase::SettleActivity() {
  if (State() != ActivityState::SETTLE || m_record.IsSettleFinish() || !IsExistDataAndLoadRes()) return;
  if (!OnSettle()) return;
  m_record.SetSettleFinish(true);
  if (!CheckIconActive()) HomePageIconManager::Instance().OnEventOver(Def.IconType);
  HideIcon();
}

void ActivityManagerBase::SetSettleFinish() {
  m_record.SetSettleFinish(true);
  HideIcon();
}

void ActivityManagerBase::End() {
  if (State() == ActivityState::SETTLE) return SetSettleFinish();  // the next check closes it
  if (!m_record.IsRunning()) return;
  m_record.SetClosed(User::Instance().AppTime);
  CloseActivity();
}

void ActivityManagerBase::EndOnPage() {
  m_isPageKept = true;
  End();
}

void ActivityManagerBase::CloseActivity() {
  HideIcon();
  OnClose();
  core::EventDispatcher::Notify(event::OnActivityClosed, Def.ActivityID);
}

// The records are gone already.
void ActivityManagerBase::Clear() {
  ClearTimes();
  HideIcon();
}

void ActivityManagerBase::TryShowIcon() {
  HomePageIconManager::Instance().OnDynamicConservativeCheck(true, Def.IconType);
}
// What it offers may outlast its run.
void ActivityManagerBase::HideIcon() {
  if (!CheckIconActive()) HomePageIconManager::Instance().OnDynamicConservativeCheck(false, Def.IconType);
}

// ---------------------------------------------------------------- its page and its prizes

static ui::AutoPopConfig PageInItsTurn(const ActivityManagerBase& event) {
  ui::AutoPopConfig page = event.Def.Page.Create(event.Def.Page.PopId);
  ui::PutByEnd(page, event.RemainTime());
  return page;
}

// Who waits for its end has asked for it.
void ActivityManagerBase::OpenPage(const char* pageFrom, std::function<void()> onClosed) {
  if (!Def.Page.Create) return;
  ui::AutoPopConfig page = PageInItsTurn(*this);
  if (onClosed) page.MayWait = false;
  if (!onClosed) page.Condition = [this] { return IsPageWanted(); };
  QueuePage(std::move(page), pageFrom, std::move(onClosed));
}

// At the end it is the last page, if that still waits for its turn: what is his comes with it.
void ActivityManagerBase::OpenPageOnTap(const char* pageFrom, std::function<void()> onClosed) {
  if (!Def.Page.Create) return;
  AutoPopUIManager& pops = AutoPopUIManager::Instance();
  if (IsSettling() && pops.BringForward(Def.LastPagePop, pageFrom, onClosed)) return;
  pops.CancelUI(Def.Page.PopId);  // it needn't come by itself any more
  QueuePage(Def.Page.Create(ui::UIPopDefinitionEnum::UNDEFINED), pageFrom, std::move(onClosed));
}

void ActivityManagerBase::QueuePage(ui::AutoPopConfig page, const char* pageFrom,
                                    std::function<void()> onClosed) {
  page.PageFrom = pageFrom;
  page.OpenCallback = [this] { OnPageShown(); };
  page.CompleteCallback = std::move(onClosed);
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

std::optional<EventPrize> ActivityManagerBase::DuePrize() { return {}; }

bool ActivityManagerBase::OfferPrize() {
  const auto dueNow = [this] {
    std::optional<EventPrize> prize = IsOpen() ? DuePrize() : std::nullopt;
    if (prize && !*prize->fromWay) prize->fromWay = Def.ActivityName;
    return prize;
  };
  std::optional<EventPrize> prize = dueNow();
  if (!prize) return false;
  m_prizePop = prize->popId;
  prize->onTaken = [this, then = std::move(prize->onTaken)] {
    if (then) then();
    OnPrizeTaken();
  };
  return Offer(std::move(*prize), dueNow);
}

// What was reached meanwhile is taken first. Then the page tells how it goes on, on another visit where much has come:
// his tap was for the prize.
void ActivityManagerBase::OnPrizeTaken() {
  if (OfferPrize()) return;
  const bool isSettling = State() == ActivityState::SETTLE;
  if (isSettling && !IsAllWon() && OpenLastPage()) return;
  if (isSettling || IsAllWon()) return End();
  if (!IsOpen() || !Def.Page.Create) return;
  ui::AutoPopConfig page = PageInItsTurn(*this);
  page.MayWait = true;
  page.Condition = [this] { return IsPageWanted(); };
  QueuePage(std::move(page), nullptr, {});
}

void ActivityManagerBase::OnReady() {
  const bool isOver = State() != ActivityState::ON;  // in a level from which the game was closed
  if (!OfferPrize() && !isOver && IsPageDue()) OpenPage();
}

// A prize that is being taken as the time runs out is taken first. Then what is left may be spent.
bool ActivityManagerBase::OnSettle() {
  return !OfferPrize() && !AutoPopUIManager::Instance().HasPop(m_prizePop) && !OpenLastPage();
}

bool ActivityManagerBase::IsSettling() const {
  return State() == ActivityState::SETTLE && !m_record.IsSettleFinish();
}

bool ActivityManagerBase::OpenLastPage() {
  if (!Def.Page.Create || TokensLeft().count < 1) return false;
  OpenAtEnd(Def.Page.Create(Def.LastPagePop));
  return true;
}

void ActivityManagerBase::OpenAtEnd(ui::AutoPopConfig page) {
  page.Condition = [this, isDue = std::move(page.Condition)] { return IsSettling() && (!isDue || isDue()); };
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// An event that spends nothing has no question for it: its waiting prizes, or its buff, end it themselves. It closes at
// once: its last gifts come before home goes on.
void ActivityManagerBase::GiveUpTokens() {
  if (!IsSettling() || TokensLeft().leaveText < 1) return;
  End();
  CheckState(false);
}

// ---------------------------------------------------------------- its content

bool ActivityManagerBase::IsOpenLevelEnough() const {
  return User::Instance().MaxLevel >= std::max(OpenLevel() - kLevelsAhead, 1);
}

bool ActivityManagerBase::IsExistDataAndLoadRes() {
  const std::vector<std::string> groups = HotfixGroups();
  if (groups.empty()) return true;
  const bool isThere = IsOpenLevelEnough() && std::ranges::all_of(groups, [](const std::string& group) {
                         return AssetManager::IsGroupReady(group);
                       });
  if (!isThere) BeginDownHotfixRes();
  return isThere;
}

bool ActivityManagerBase::HasPictures() const {
  return std::ranges::all_of(
      HotfixGroups(), [](const std::string& group) { return AssetManager::Supply().IsGroupHere(group); });
}

void ActivityManagerBase::OnUpdateMaxLevel() {
  if (IsOpenLevelEnough()) IsExistDataAndLoadRes();
}

void ActivityManagerBase::BeginDownHotfixRes() {
  if (m_download || !IsOpenLevelEnough()) return;
  const std::vector<std::string> groups = HotfixGroups();
  if (groups.empty()) return Resume();
  const auto download = std::make_shared<Download>(Download{groups.size()});
  m_download = download;
  for (const std::string& group : groups) {
    AssetManager::StartDownloadGroup(
        group, [=, this] { OnGroupDownloaded(download, true); },
        [=, this] { OnGroupDownloaded(download, false); });
  }
}

void ActivityManagerBase::CheckDownload() {
  if (!m_download || --m_download->secondsLeft > 0) return;
  m_download = nullptr;
  BeginDownHotfixRes();
}

// After a failure, whoever asks for the event next begins again.
void ActivityManagerBase::OnGroupDownloaded(const std::shared_ptr<Download>& download, bool isThere) {
  download->hasFailed |= !isThere;
  if (--download->missing > 0 || download != m_download) return;
  m_download = nullptr;
  if (download->hasFailed || !IsExistDataAndLoadRes()) return;
  TryShowIcon();
  Resume();
}

}  // namespace activities
