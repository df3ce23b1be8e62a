/*
 * Decides when a locked icon or an introducing pop-up is announced, and fetches the content that
 * both need. Changes of level, events opening or closing and the network's return arrive as
 * notifications; the handlers judge the rows concerned anew and tell the home page through
 * OnHomePageIconDynamicChange. CheckLockedIconActive is the one test behind icons and pop-ups, and
 * it fails until the content is on the phone.
 */
#include "home/previews/FeaturePreviewManager.h"

#include <algorithm>

#include "activities/families/ActivityManagerController.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "assets/AssetManager.h"
#include "home/previews/EventPreviews.h"
#include "home/previews/FeaturePreviewTable.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace home {
namespace {

using assets::AssetManager;
using core::EventDispatcher;
using engine::On;

constexpr const char* kContent = "hotfix_feature_preview";

const FeaturePreviewTable& Rows() { return config::GameTable::FeaturePreviewTableAsset; }

// Some can't run together though the timetable knows nothing of it.
std::vector<int> ExcludedBy(int activity) {
  constexpr int kWaterRace = 11, kRaceVoyage = 24, kMergeRush = 40, kMerge3 = 50, kMerge4 = 61;
  switch (activity) {
    case kWaterRace:
      return {kRaceVoyage};
    case kRaceVoyage:
      return {kWaterRace};
    case kMergeRush:
      return {kMerge3};
    case kMerge3:
    case kMerge4:
      return {kMergeRush};
    // Other events rely on the timetable's own list.
    default:
      return FeaturePreviewManager::ScheduleOf(activity).GetUpComingMutuallyExclusiveActivityIds();
  }
}

bool IsUpcoming(int activity) {
  return FeaturePreviewManager::ScheduleOf(activity).IsActivityUpcoming() ||
         activities::ActivityManagerController::IsActivityUpcoming(activity);  // the older ones
}

// Asks the newer managers first and the older ones after them; -1 means that neither knows the
// event. OpensNext calls it only for events that IsUpcoming has confirmed.
double SecondsToOpening(int activity) {
  using namespace activities;
  if (TimeActivityControllerManager::Instance().GetActivityManager(activity))
    return FeaturePreviewManager::ScheduleOf(activity).GetUpcomingRemainSeconds();
  const ActivityManagerBase* older = ActivityManagerController::GetActivityManager(activity);
  return older ? older->GetSecondsToNextOpen() : -1;
}

bool OpensNext(int activity) {
  if (!IsUpcoming(activity)) return false;
  const double wait = SecondsToOpening(activity);
  // A rival counts only if it is upcoming and strictly sooner. If event 40 opens in 3600 seconds
  // and event 50 in 7200, 40 passes and 50 doesn't; with equal waits both pass. Ids of 0 or less
  // are skipped.
  return std::ranges::none_of(ExcludedBy(activity), [&](int other) {
    return other > 0 && IsUpcoming(other) && SecondsToOpening(other) < wait;
  });
}

}  // namespace

bool LockedIconHelper::CheckIconActive() { return m_manager.CheckLockedIconActive(m_iconType); }

FeaturePreviewManager::FeaturePreviewManager() {
  using Manager = FeaturePreviewManager;
  // Nothing in this class polls: without these four subscriptions the icons would keep the state
  // they had when home last asked.
  EventDispatcher::AddListener(player::event::MaxLevelAddSuccess, On<&Manager::OnMaxLevelAddSuccess>(this));
  EventDispatcher::AddListener(activities::event::OnActivityOpened, On<&Manager::OnActivityChanged>(this));
  EventDispatcher::AddListener(activities::event::OnActivityClosed, On<&Manager::OnActivityChanged>(this));
  EventDispatcher::AddListener(app::event::OnConnectivityChanged, On<&Manager::OnNetworkChange>(this));
}

IIconManager* FeaturePreviewManager::GetIconManager(enIconType type) {
  // The helper is made on the first request and reused afterwards. Nodes of a std::map don't move,
  // so the pointer stays good while other types are added.
  return &m_iconHelpers.try_emplace(type, *this, type).first->second;
}

bool FeaturePreviewManager::CheckLockedIconActive(enIconType type) {
  if (!IsFeatureEnabled() || !IsResReady()) return false;
  const FeaturePreviewTableData* row = Rows().GetByIconType(type);
  const int level = player::User::Instance().MaxLevel;
  // With icon_show_level 30 and unlock_level 40 the icon can show at levels 30 to 39, and from 40
  // on only if support_preview_next is set. The row is tested first because the rest reads from
  // it.
  return row && level >= row->icon_show_level && (level < row->unlock_level || row->support_preview_next) &&
         OpensNext(row->activity_type);
}

const activities::ActivitySchedule& FeaturePreviewManager::ScheduleOf(int activity) {
  // One empty schedule lives as long as the program, so that a reference can be returned for an
  // unknown event too.
  static const activities::ActivitySchedule none(0);
  auto* event = activities::TimeActivityControllerManager::Instance().GetActivityManager(activity);
  return event ? event->Schedule() : none;
}

// ---------------------------------------------------------------- its content

bool FeaturePreviewManager::IsResReady() {
  // Once the group was found ready it isn't asked about again; a negative answer is checked anew
  // on each call.
  if (!m_resReady) m_resReady = AssetManager::IsGroupReady(kContent);
  return m_resReady;
}

void FeaturePreviewManager::OnNetworkChange(bool isConnected) {
  // A download that failed or never began gets another chance when the connection returns.
  if (isConnected) TryDownloadPreviewRes();
}

void FeaturePreviewManager::TryDownloadPreviewRes() {
  // Called at Init and on each reconnection, so it must be harmless to repeat: m_isDownloading
  // keeps a second download from starting beside the first.
  if (!IsFeatureEnabled() || !AssetManager::IsGroupValid(kContent) || IsResReady() || m_isDownloading) return;
  m_isDownloading = true;
  const auto arrived = [this] {
    m_isDownloading = false;
    // Until now the checks failed for want of content, so the rows are gone through again.
    CheckAndNotifyIconVisible();
  };
  // Failure clears the flag as well; otherwise no later attempt would get past the test above.
  AssetManager::StartDownloadGroup(kContent, arrived, [this] { m_isDownloading = false; });
}

// ---------------------------------------------------------------- what changes meanwhile

void FeaturePreviewManager::OnActivityChanged(int activity) {
  if (!IsFeatureEnabled() || !IsResReady()) return;
  TryRefreshPreviewIconByActivity(activity);
  // An event that opens or closes can change which of its rivals comes first. When race 11
  // changes, the icon of race 24 is judged again too.
  for (int other : ExcludedBy(activity)) TryRefreshPreviewIconByActivity(other);
}

void FeaturePreviewManager::TryRefreshPreviewIconByActivity(int activity) {
  const FeaturePreviewTableData* row = activity > 0 ? Rows().GetByActivityType(activity) : nullptr;
  if (!row) return;
  const enIconType type = enIconType(row->icon_type);
  // Sent with either answer, so that an icon which no longer qualifies is taken away as well.
  EventDispatcher::Notify(event::OnHomePageIconDynamicChange, CheckLockedIconActive(type), type);
}

void FeaturePreviewManager::CheckAndNotifyIconVisible() {
  if (!IsFeatureEnabled() || !IsResReady()) return;
  const int level = player::User::Instance().MaxLevel;
  for (const FeaturePreviewTableData& row : Rows().Rows()) {
    const enIconType type = enIconType(row.icon_type);
    // The event is open to the player: an icon that was only there for the locked time is
    // withdrawn. One that also shows between rounds is left to OnActivityChanged, and neither gets
    // a pop-up.
    if (level >= row.unlock_level) {
      if (!row.support_preview_next) {
        EventDispatcher::Notify(event::OnHomePageIconDynamicChange, false, type);
      }
      continue;
    }
    if (level == row.icon_show_level && CheckLockedIconActive(type)) {
      EventDispatcher::Notify(event::OnHomePageIconDynamicChange, true, type);
    }
    // Tied to one level: with preview_popup_level 35 it is offered at 35 and no longer at 36.
    if (level == row.preview_popup_level) PopPreviewUI(row);
  }
}

void FeaturePreviewManager::PopPreviewUI(const FeaturePreviewTableData& row) {
  const enIconType type = enIconType(row.icon_type);
  // The pop-up must pass the same test as the icon, so an event that a sooner rival holds back
  // isn't introduced either.
  if (row.preview_popup_level <= 0 || !CheckLockedIconActive(type)) return;
  OpenPreview(type, ui::UIPopDefinitionEnum::FEATURE_PREVIEW_POP);
}

void FeaturePreviewManager::OpenPreview(enIconType type, ui::UIPopDefinitionEnum place) {
  auto& queue = ui::AutoPopUIManager::Instance();
  switch (type) {
    case enIconType::enMerge2Locked:
      return queue.OpenUI<UICtrlMerge2Preview>(place);
    case enIconType::enMerge3Locked:
      return queue.OpenUI<UICtrlMerge3Preview>(place);
    case enIconType::enMerge4Locked:
      return queue.OpenUI<UICtrlMerge4Preview>(place);
    case enIconType::enMerge5Locked:
      return queue.OpenUI<UICtrlMerge5Preview>(place);
    default:
      return;
  }
}

// ---------------------------------------------------------------- reports

void FeaturePreviewManager::LogLockedIconShowEvent(enIconType type) {
  analytics::Report("Locked_Icon_Show", {{"locked_icon", core::NameOf(type)}});
}
void FeaturePreviewManager::LogLockedIconClickEvent(enIconType type) {
  analytics::Report("Locked_Icon_Cick", {{"locked_icon", core::NameOf(type)}});
}

}  // namespace home
