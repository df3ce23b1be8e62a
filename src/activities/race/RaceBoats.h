#pragma once
// The page of a race of boats: a lane for each, up to the line. They sail from where the player has seen them last to
// where they are now, and whoever wins something finds it at the line.
//
//   class UICtrlWaterRaceProgress : public RaceBoatsOf<UICtrlWaterRaceProgress, WaterRaceActivityManager> {};
//
// Its template uses "RaceBoats" over the event's own waters.
#include "activities/race/BoatRace.h"
#include "activities/race/RacePages.h"

namespace activities {

struct BoatLane : ui::PartGroup {
  NODES(Boat, Trail, Foam, HeadRoot, SelfBoard, SelfWay, Award);
  IMAGES(Medal, Gift);
  PARTS(engine::Animation, Rig);
  TEXTS(Stages);
  PARTS(home::UIItemName, NameItem);
};

struct RacePrize : ui::PartGroup {  // of a place; a tap tells what it holds
  BUTTONS(BoxBtn);
};

struct UIViewRaceBoats : UIViewRacePage {
  LIST_OF(BoatLane, Lanes);  // the player's first
  LIST_OF(RacePrize, Boxes);
  TEXTS(Desc);
  BUTTONS(BtnInfo);
  NUMBER(WonAudio, 0);
  NUMBER(LostAudio, 0);
};

class RaceBoats : public RacePage {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void OnNewScreen() override;
  void OnEnd() override;

 protected:
  void Refresh(const RaceProgress& progress) override;
  virtual BoatHost& Boats() const = 0;
  virtual void OpenRules() const = 0;

 private:
  UIViewRaceBoats& Parts() const { return static_cast<UIViewRaceBoats&>(*View()); }
  void PlaceLanes(size_t count);
  void PlaceBoat(size_t racer, float stages);
  void Sail();
  engine::Task<> SailTo(size_t racer, BoatWay way, float seconds, engine::CancelToken shown);
  engine::Task<> Glide(size_t racer, float from, float to, float seconds, engine::CancelToken shown);
  void OnArrived();
  void ShowPrize(int prize, engine::Node& beside) const;
  engine::Task<> ShowPrizes(engine::CancelToken shown);
  void ShowAward(size_t racer, const RaceProgress& progress);
  std::vector<engine::Ref<home::UIItemCommonHead>> m_heads;
  std::vector<float> m_stages;  // where each boat is now
  int m_sailing = 0;            // boats on their way
  bool m_isReady = false, m_isResultShown = false, m_isSeaHeard = false;
};

// Seconds that each takes. Those who arrive together do so in the order of their places.
std::vector<float> SailingTimes(const std::vector<BoatWay>& ways, const std::vector<int>& places, int goal);

template <class TCtrl, class TManager, class TRules = void>  // void: it needs none
class RaceBoatsOf : public RaceWindowOf<TCtrl, TManager, UIViewRaceBoats, RaceBoats> {
  BoatHost& Boats() const final { return TManager::Instance(); }
  void OpenRules() const final {
    if constexpr (!std::is_void_v<TRules>) TRules::OpenUI();
  }
};

}  // namespace activities
