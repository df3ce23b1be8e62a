#include "activities/festivals/FestivalSkinManager.h"

#include <algorithm>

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
  CheckFestivalState(true);
}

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
  const bool isDressed = IsFeatureInActiveFestival(id) && m_featureResReady.contains(id);
  return isDressed ? m_activeFestival.skin_name : feature->DefaultSkinName;
}

int FestivalSkinManager::GetSkinId(FestivalSkinFeatureId id) {
  CheckFestivalState(false);
  return IsFeatureInActiveFestival(id) ? m_activeFestival.id : 0;
}

bool FestivalSkinManager::IsFeatureInActiveFestival(FestivalSkinFeatureId id) const {
  return std::ranges::count(m_activeFestival.features, int(id)) > 0;
}
std::string FestivalSkinManager::GetFeatureGroupName(FestivalSkinFeatureId id) const {
  const IFestivalSkinFeature* feature = m_features.Find(id);
  return feature ? feature->SkinGroupName(m_activeFestival.skin_name) : "";
}

// ---------------------------------------------------------------- which festival it is

// Whoever hears of a change and asks for a skin is answered from what has just been found.
void FestivalSkinManager::CheckFestivalState(bool isForced) {
  if (m_isCheckingFestivalState) return;
  m_isCheckingFestivalState = true;
  struct Done {
    bool& flag;
    ~Done() { flag = false; }
  } done{m_isCheckingFestivalState};
  if (!RefreshActiveFestival() && !isForced) return;
  CheckActiveFestivalRes();
  core::EventDispatcher::Notify(event::OnFestivalSkinChanged);
}

bool FestivalSkinManager::RefreshActiveFestival() {
  const FestivalQuery now{.time = player::User::Instance().AppTime,
                          .country = app::PlatformPropertyManager::Instance().GetLocaleCountry()};
  const auto* active = FestivalSkinTableAsset.GetActiveFestival(now);
  const auto* next = FestivalSkinTableAsset.GetNextFestival(now);
  const int activeId = active ? active->id : 0, nextId = next ? next->id : 0;
  if (activeId == m_activeFestival.id && nextId == m_nextFestival.id) return false;
  m_checkFestivalTimer = 0;
  if (activeId != m_activeFestival.id) m_featureResReady.clear(), m_featureResDownloading.clear();
  m_activeFestival = active ? *active : FestivalSkinTableData();
  m_nextFestival = next ? *next : FestivalSkinTableData();
  return true;
}

// ---------------------------------------------------------------- its art

void FestivalSkinManager::CheckActiveFestivalRes() {
  for (const int id : m_activeFestival.features) {
    if (const auto* feature = m_features.Find(FestivalSkinFeatureId(id))) CheckActive(*feature);
  }
  for (const int id : m_nextFestival.features) {
    const auto* feature = m_features.Find(FestivalSkinFeatureId(id));
    const std::string group = feature ? feature->SkinGroupName(m_nextFestival.skin_name) : "";
    if (!group.empty() && AssetManager::IsGroupValid(group) && !AssetManager::IsGroupReady(group))
      AssetManager::StartDownloadGroup(group);
  }
}

void FestivalSkinManager::CheckActive(const IFestivalSkinFeature& feature) {
  const FestivalSkinFeatureId id = feature.FeatureId;
  const std::string group = GetFeatureGroupName(id);
  m_featureResReady.erase(id);
  if (group.empty() || !AssetManager::IsGroupValid(group)) return;
  if (AssetManager::IsGroupReady(group)) {
    m_featureResReady.insert(id);
  } else if (m_featureResDownloading.insert(id).second) {
    AssetManager::StartDownloadGroup(
        group, [=, this] { OnFeatureResDownloaded(id, group, true); },
        [=, this] { OnFeatureResDownloaded(id, group, false); });
  }
}

void FestivalSkinManager::OnFeatureResDownloaded(FestivalSkinFeatureId id, const std::string& group,
                                                 bool isThere) {
  if (group != GetFeatureGroupName(id)) return;
  m_featureResDownloading.erase(id);
  if (!isThere) return;
  m_featureResReady.insert(id);
  if (!m_isCheckingFestivalState) core::EventDispatcher::Notify(event::OnFestivalSkinChanged);
}

}  // namespace activities
