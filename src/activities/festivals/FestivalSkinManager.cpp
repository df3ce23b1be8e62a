/*
 * Tells each registered feature which skin to wear now, and gets the art for it.
 * CheckFestivalState is the one way in: it looks up the festivals, then checks the art of each
 * feature, then notifies the listeners. Ticks, questions for a skin and its id, a restored
 * connection and a new app time all lead there. Each feature's state lies in m_dresses; a skin's
 * name is given out only once its group is ready, and the default until then.
 */
#include "activities/festivals/FestivalSkinManager.h"

#include <utility>

#include "activities/festivals/FestivalLoadingPreloader.h"
#include "app/AppEvents.h"
#include "app/device/PlatformPropertyManager.h"
#include "assets/AssetManager.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "player/UserEvents.h"

namespace activities {

using assets::AssetManager;
using config::GameTable::FestivalSkinTableAsset;

FestivalSkinManager::FestivalSkinManager() { core::Registration<FestivalSkinFeatures>::FillAll(m_features); }

void FestivalSkinManager::Init() {
  using core::EventDispatcher;
  EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                               engine::On<&FestivalSkinManager::OnConnectivityChanged>(this));
  EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess,
                               engine::On<&FestivalSkinManager::OnAppTimeUpdateSuccess>(this));
  // Forced, so the art is checked and listeners are told even when no festival is found.
  CheckFestivalState(true);
}

// Adds up step lengths and checks each time 10 seconds are full. The loading page's pictures are
// refreshed at the same pace.
void FestivalSkinManager::Tick() {
  constexpr float CheckFestivalInterval = 10;
  m_checkFestivalTimer += engine::Time::StepLength();
  if (m_checkFestivalTimer < CheckFestivalInterval) return;
  m_checkFestivalTimer = 0;
  CheckFestivalState(false);
  FestivalLoadingPreloader::Instance().Refresh();
}

// ---------------------------------------------------------------- what is asked

std::string FestivalSkinManager::GetSkinName(FestivalSkinFeatureId id) {
  CheckFestivalState(false);
  const IFestivalSkinFeature* feature = m_features.Find(id);
  if (!feature) return "";
  const Dress& dress = m_dresses[id];
  return dress.isReady ? dress.skin : feature->DefaultSkinName;
}

int FestivalSkinManager::GetSkinId(FestivalSkinFeatureId id) {
  CheckFestivalState(false);
  return m_dresses[id].active;
}

// ---------------------------------------------------------------- which festival it is

// Whoever hears of a change and asks for a skin is answered from what has just been found.
void FestivalSkinManager::CheckFestivalState(bool isForced) {
  // Listeners of the event below ask for skins, which leads back here. Without this return the
  // check would call itself from its own notice.
  if (m_isCheckingFestivalState) return;
  m_isCheckingFestivalState = true;
  // Clears the flag on each way out, the early return included; left set, it would stop all later
  // checks.
  struct Done {
    bool& flag;
    ~Done() { flag = false; }
  } done{m_isCheckingFestivalState};
  // RefreshFestivals stands first so that it also runs when forced.
  if (!RefreshFestivals() && !isForced) return;
  for (const auto& [id, feature] : m_features.All()) CheckFestivalRes(feature);
  core::EventDispatcher::Notify(event::OnFestivalSkinChanged);
}

bool FestivalSkinManager::RefreshFestivals() {
  FestivalQuery now{.time = player::User::Instance().AppTime,
                    .country = app::PlatformPropertyManager::Instance().GetLocaleCountry()};
  bool hasChanged = false;
  for (const auto& [id, feature] : m_features.All()) {
    now.feature = id;
    const auto* active = FestivalSkinTableAsset.GetActiveFestival(now);
    const auto* next = FestivalSkinTableAsset.GetNextFestival(now);
    const int activeId = active ? active->id : 0, nextId = next ? next->id : 0;
    Dress& dress = m_dresses[id];
    if (activeId == dress.active && nextId == dress.next) continue;
    // When just the next festival changes, a running download of the active one keeps its flag and
    // isn't started twice.
    if (activeId != dress.active) dress.isReady = dress.isDownloading = false;
    dress.active = activeId, dress.next = nextId;
    dress.skin = active ? active->skin_name : "";
    dress.nextSkin = next ? next->skin_name : "";
    hasChanged = true;
  }
  // A change found through a question for a skin also restarts the wait of 10 seconds.
  if (hasChanged) m_checkFestivalTimer = 0;
  return hasChanged;
}

// ---------------------------------------------------------------- its art

void FestivalSkinManager::CheckFestivalRes(const IFestivalSkinFeature& feature) {
  Dress& dress = m_dresses[feature.FeatureId];
  const std::string group = feature.SkinGroupName(dress.skin), next = feature.SkinGroupName(dress.nextSkin);
  // The next festival's art is loaded ahead, without callbacks: nothing shown now depends on it.
  if (!next.empty() && AssetManager::IsGroupValid(next) && !AssetManager::IsGroupReady(next))
    AssetManager::StartDownloadGroup(next);
  // Readiness is found anew each time. For the usual look or an invalid group it stays false, and
  // GetSkinName answers with the default.
  dress.isReady = false;
  if (group.empty() || !AssetManager::IsGroupValid(group)) return;
  if (AssetManager::IsGroupReady(group)) {
    dress.isReady = true;
  } else if (!std::exchange(dress.isDownloading, true)) {
    AssetManager::StartDownloadGroup(
        group, [=, this] { OnFeatureResDownloaded(feature, group, true); },
        [=, this] { OnFeatureResDownloaded(feature, group, false); });
  }
}

void FestivalSkinManager::OnFeatureResDownloaded(const IFestivalSkinFeature& feature,
                                                 const std::string& group, bool isThere) {
  Dress& dress = m_dresses[feature.FeatureId];
  // The festival may have changed during the download. A late answer for the old group must not
  // touch the flags of the new one.
  if (group != feature.SkinGroupName(dress.skin)) return;
  dress.isDownloading = false;
  // With isDownloading cleared, the next forced check, such as when the connection is back, tries
  // again.
  if (!isThere) return;
  dress.isReady = true;
  // An answer that comes during a check needs no notice of its own, as the check ends with one.
  if (!m_isCheckingFestivalState) core::EventDispatcher::Notify(event::OnFestivalSkinChanged);
}

}  // namespace activities
