#include "activities/BaseTimeActivityManager.h"

#include <algorithm>

#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "assets/AssetManager.h"
#include "core/time/Countdown.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"

namespace activities {

using assets::AssetManager;
using home::HomePageIconManager;
using player::User;

namespace {

constexpr int kLevelsAhead = 10;   // so many levels before it opens, its content is fetched
constexpr int kDownloadTime = 90;  // seconds after which one that never answered is begun again

}  // namespace

struct BaseTimeActivityManager::Download {
  size_t missing = 0;
  int secondsLeft = kDownloadTime;
  bool hasFailed = false;
};

BaseTimeActivityManager::BaseTimeActivityManager(ActivityDef def)
    : Def(std::move(def)), m_record(Def.ActivityID), m_schedule(Def.ActivityID) {
  m_schedule.ConfigLoopIndex = Def.ConfigLoopIndex;
}

// ---------------------------------------------------------------- whether it is there

bool BaseTimeActivityManager::IsActivityOpenByTime() const {
  return m_record.IsRunning() && User::Instance().MaxLevel >= OpenLevel();
}
bool BaseTimeActivityManager::IsOpen() { return IsActivityOpenByTime() && IsExistDataAndLoadRes(); }
bool BaseTimeActivityManager::IsRunning() { return State() == ActivityState::ON && IsOpen(); }

bool BaseTimeActivityManager::MayOpen() {
  if (Def.NeedsTheme && ThemeId().empty()) return false;
  if (Def.NeedsReward && RewardId().empty()) return false;
  return ExtraOpenCondition();
}

double BaseTimeActivityManager::RemainTime() const {
  const bool hasEnded = m_record.IsRunning() && State() != ActivityState::ON;
  return hasEnded ? -1 : m_schedule.GetRemainTimeInSeconds();
}
std::string BaseTimeActivityManager::RemainTimeUIString() const {
  return core::TimeUtils::GetFormatCountDownStr(RemainTime());
}

int BaseTimeActivityManager::GetRewardId(int customIndex) const {
  const std::vector<int> parts = db::ActivityDB::SplitIds(RewardId());
  if (customIndex >= 0 && size_t(customIndex) < parts.size()) return parts[size_t(customIndex)];
  return parts.size() == 1 ? parts.front() : 0;
}

// ---------------------------------------------------------------- its run

void BaseTimeActivityManager::AllDataReady() {
  TryCheckAndUpdateActivityState();
  BeginDownHotfixRes();
}

// It ran when the game was closed, and its time has passed since.
void BaseTimeActivityManager::TryCheckAndUpdateActivityState() {
  if (State() != ActivityState::ON || m_record.OpenTime() == core::DateTime()) return;
  if (m_schedule.GetTimeCtrlId() >= 1) return;
  const bool isHome = app::AppStateManager::Instance().IsMainState();
  m_record.SetState(isHome ? ActivityState::SETTLE : ActivityState::WAIT_SETTLE);
}

void BaseTimeActivityManager::OpenActivity() {
  OnOpen();
  TryShowIcon();
  app::EventDispatcher::Notify(event::OnActivityOpened, Def.ActivityID);
  Resume();
}

void BaseTimeActivityManager::Resume() {
  if (State() == ActivityState::SETTLE) return SettleActivity();
  if (IsOpen()) OnReady();
}

// What was won is shown with the event's own content: until that is there, the event waits.
void BaseTimeActivityManager::SettleActivity() {
  if (State() != ActivityState::SETTLE || m_record.IsSettleFinish() || !IsExistDataAndLoadRes()) return;
  if (OnSettle()) SetSettleFinish();
}

void BaseTimeActivityManager::SetSettleFinish() {
  m_record.SetSettleFinish(true);
  HideIcon();
}

void BaseTimeActivityManager::End() {
  if (State() == ActivityState::SETTLE) return SetSettleFinish();  // the next check closes it
  if (!m_record.IsRunning()) return;
  TimeActivityControllerManager::Instance().SetStateForce(Def.ActivityID, ActivityState::OFF);
  CloseActivity();
}

void BaseTimeActivityManager::CloseActivity() {
  HideIcon();
  OnClose();
  app::EventDispatcher::Notify(event::OnActivityClosed, Def.ActivityID);
}

void BaseTimeActivityManager::TryShowIcon() {
  HomePageIconManager::Instance().OnDynamicConservativeCheck(true, Def.IconType);
}
void BaseTimeActivityManager::HideIcon() {
  HomePageIconManager::Instance().OnDynamicConservativeCheck(false, Def.IconType);
}

// ---------------------------------------------------------------- its content

bool BaseTimeActivityManager::IsOpenLevelEnough() const {
  return User::Instance().MaxLevel >= std::max(OpenLevel() - kLevelsAhead, 1);
}

bool BaseTimeActivityManager::IsExistDataAndLoadRes() {
  if (Def.HotfixGroups.empty()) return true;
  const bool isThere = IsOpenLevelEnough() && std::ranges::all_of(Def.HotfixGroups, [](const auto& group) {
                         return AssetManager::IsGroupReady(group);
                       });
  if (!isThere) BeginDownHotfixRes();
  return isThere;
}

void BaseTimeActivityManager::OnUpdateMaxLevel() {
  if (IsOpenLevelEnough()) IsExistDataAndLoadRes();
}

void BaseTimeActivityManager::BeginDownHotfixRes() {
  if (m_download || !IsOpenLevelEnough()) return;
  if (Def.HotfixGroups.empty()) return Resume();
  const auto download = std::make_shared<Download>(Download{Def.HotfixGroups.size()});
  m_download = download;
  for (const std::string& group : Def.HotfixGroups) {
    AssetManager::StartDownloadGroup(
        group, [=, this] { OnGroupDownloaded(download, true); },
        [=, this] { OnGroupDownloaded(download, false); });
  }
}

void BaseTimeActivityManager::CheckDownload() {
  if (!m_download || --m_download->secondsLeft > 0) return;
  m_download = nullptr;
  BeginDownHotfixRes();
}

// After a failure, whoever asks for the event next begins again.
void BaseTimeActivityManager::OnGroupDownloaded(const std::shared_ptr<Download>& download, bool isThere) {
  download->hasFailed |= !isThere;
  if (--download->missing > 0 || download != m_download) return;
  m_download = nullptr;
  if (download->hasFailed || !IsExistDataAndLoadRes()) return;
  TryShowIcon();
  Resume();
}

}  // namespace activities
