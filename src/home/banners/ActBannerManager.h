#pragma once
// The banners of running events on the windows of a level: which there are on each, and in what order. An
// event adds its own in its folder's Register.cpp:
//
//   const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
//     banners.Add<UICtrlBuffBannerStreak>({.Type = home::ActBannerType::Streak,
//                                          .IsShown = [](level::PopPositionType) { return IsStreakOpen(); }});
//   });
//
// and its place is a row of BuffBannerTable. UICtrlBuffBanner.h shows them.
#include <functional>
#include <vector>

#include "config/Table.h"
#include "core/Registration.h"
#include "core/SingletonBase.h"
#include "level/windows/EventPanels.h"

namespace engine {
class Image;
}

namespace home {

class UICtrlBuffBannerActivityBase;

enum class ActBannerType {
  None = 0,
  PropellerChase = 1,
  TennisDuel = 2,
  Streak = 3,
  UltimateRace = 4,
  OneShot = 5,
  WaterRace = 6,
  RaceVoyage = 7,
  WeeklyContest = 8,
  Milestone = 9,
  GemDash = 10,
  AbyssalGemQuest = 11,
  SorvaneAscent = 12,
};

struct ActBanner {
  ActBannerType Type = ActBannerType::None;
  std::function<bool(level::PopPositionType)> IsShown;
  std::function<bool()> NeedsAttention = {};  // it comes before those that don't; never without one
  UICtrlBuffBannerActivityBase* (*Open)(engine::Node* parent) = nullptr;
};

class ActBannerList {
 public:
  static const ActBannerList& All();
  template <class TCtrl>
  void Add(ActBanner banner) {
    banner.Open = [](engine::Node* parent) -> UICtrlBuffBannerActivityBase* {
      return TCtrl::OpenChildUI(parent);
    };
    m_banners.push_back(std::move(banner));
  }
  const ActBanner* Find(ActBannerType type) const;  // null when there is none

 private:
  std::vector<ActBanner> m_banners;
};

// Where a banner is shown: 1 in a Pos… column, and its order there.
struct BuffBannerTableData {
  int ID = 0;              // ActBannerType
  std::string PrefabPath;  // nobody reads it
  int PosMain = 0, PosMainOrder = 0, PosFail = 0, PosFailOrder = 0, PosWin = 0, PosWinOrder = 0;
  FIELDS(ID, PrefabPath, PosMain, PosMainOrder, PosFail, PosFailOrder, PosWin, PosWinOrder)
};
using BuffBannerTable = config::Table<BuffBannerTableData>;

class ActBannerManager : public core::SingletonBase<ActBannerManager> {
 public:
  // Those that need attention first.
  static std::vector<const ActBanner*> GetBannerShowLst(level::PopPositionType position);
  // Dresses a banner for the kind of level that is being played.
  static void SetBannerTitleBg(engine::Image* board, engine::Image* line);
};

}  // namespace home

namespace config::GameTable {
inline home::BuffBannerTable BuffBannerTableAsset;
}
