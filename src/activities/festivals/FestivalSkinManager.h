#pragma once
// Festivals dress up parts of the game: snow on the train in December. A part that takes part says so in the
// Register.cpp of its folder, and themes its windows by the skin's name:
//
//   const core::Registration<FestivalSkinFeatures> s_skins([](FestivalSkinFeatures& features) {
//     features.Add({FestivalSkinFeatureId::EverlastingTreasure, "candy", "hotfix_everlastingtreasure_"});
//   });
//   uiview->HotfixController->SetTheme(FestivalSkinManager::Instance().GetSkinName(EverlastingTreasure));
//
// The art comes in the group of that name; until it is there, the usual look stays.
#include <map>

#include "activities/festivals/FestivalSkinTable.h"
#include "core/EventDispatcher.h"
#include "core/Registration.h"
#include "core/SingletonBase.h"

namespace activities {

struct IFestivalSkinFeature {
  FestivalSkinFeatureId FeatureId{};
  std::string DefaultSkinName;
  std::string GroupPrefix;
  std::string SkinGroupName(const std::string& skin) const {  // empty for the usual look
    return skin.empty() || skin == DefaultSkinName ? "" : GroupPrefix + skin;
  }
};

class FestivalSkinFeatures {
 public:
  void Add(IFestivalSkinFeature feature) { m_all[feature.FeatureId] = std::move(feature); }
  const IFestivalSkinFeature* Find(FestivalSkinFeatureId id) const {
    const auto at = m_all.find(id);
    return at == m_all.end() ? nullptr : &at->second;
  }
  const std::map<FestivalSkinFeatureId, IFestivalSkinFeature>& All() const { return m_all; }

 private:
  std::map<FestivalSkinFeatureId, IFestivalSkinFeature> m_all;
};

namespace event {
inline constexpr core::Event<> OnFestivalSkinChanged{"OnFestivalSkinChanged"};
}

class FestivalSkinManager : public core::SingletonBase<FestivalSkinManager> {
 public:
  void Init();
  void Tick();  // every fixed step

  std::string GetSkinName(FestivalSkinFeatureId feature);
  int GetSkinId(FestivalSkinFeatureId feature);  // for reports; 0 without a festival

 private:
  friend class core::SingletonBase<FestivalSkinManager>;
  FestivalSkinManager();
  void OnConnectivityChanged(bool isOnline) {
    if (isOnline) CheckFestivalState(true);
  }
  void OnAppTimeUpdateSuccess() { CheckFestivalState(true); }
  void CheckFestivalState(bool isForced);
  bool RefreshFestivals();
  void CheckFestivalRes(const IFestivalSkinFeature& feature);
  void OnFeatureResDownloaded(const IFestivalSkinFeature& feature, const std::string& group, bool isThere);

  // A country's own festival may dress up one feature, and leave the others to that of all.
  struct Dress {
    int active = 0, next = 0;  // festivals; 0: there is none
    std::string skin, nextSkin;
    bool isReady = false, isDownloading = false;
  };
  FestivalSkinFeatures m_features;
  std::map<FestivalSkinFeatureId, Dress> m_dresses;
  float m_checkFestivalTimer = 0;
  bool m_isCheckingFestivalState = false;
};

}  // namespace activities
