#pragma once
// The page of a race of boats: a lane for each, up to the gate, where all lanes run together. They sail from where the
// player has seen them last to where they are now, and whoever wins something finds it there.
//
//   class UICtrlWaterRaceProgress : public BoatRacePageOf<UICtrlWaterRaceProgress, WaterRaceActivityManager> {};
//
// Its template uses "BoatRacePage" over the event's own waters.
#include "activities/race/BoatRace.h"
#include "activities/race/RacePages.h"

namespace activities {

struct RaceBoat : ui::PartGroup {  // its place is where it meets the water
  NODES(Award);
  IMAGES(Captain, Medal, Gift);
  PARTS(engine::Animation, Rig);
};

struct RacerPlate : ui::PartGroup {  // at the near end of his lane
  NODES(HeadRoot, SelfBoard);
  TEXTS(Stages);
  PARTS(home::UIItemName, NameItem);
};

struct RacePrize : ui::PartGroup {  // of a place; a tap tells what it holds
  BUTTONS(BoxBtn);
};

struct UIViewBoatRacePage : UIViewRacePage {
  NODES(Water);                  // from the near end of the lanes to the line
  LIST_OF(RaceBoat, Boats);      // the player's first
  LIST_OF(RacerPlate, Plates);   // in the same order
  LIST_OF(engine::Node, Ropes);  // of floats, between the lanes
  LIST_OF(RacePrize, Boxes);
  TEXTS(Desc);
  BUTTONS(BtnInfo);
  NUMBER(WonAudio, 0);
  NUMBER(LostAudio, 0);
};

class BoatRacePage : public RacePage {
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
  UIViewBoatRacePage& Parts() const { return static_cast<UIViewBoatRacePage&>(*View()); }
  void PlaceLanes();
  void PlaceBoat(size_t racer, float stages);
  void SortBoats();
  void PlaceOnWater(engine::Node& thing, float lane, float way) const;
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

// Shows the player of this head as he sits in a boat.
void ShowCaptain(engine::Image& captain, home::UIItemCommonHead& head);
// The player himself, also once he has chosen another head. That lies on a node which isn't seen.
void ShowSelfAsCaptain(engine::Image& captain, engine::Node& headRoot);

// Seconds that each takes. Those who arrive together do so in the order of their places.
std::vector<float> SailingTimes(const std::vector<BoatWay>& ways, const std::vector<int>& places, int goal);

template <class TCtrl, class TManager, class TRules = void>  // void: it needs none
class BoatRacePageOf : public RaceWindowOf<TCtrl, TManager, UIViewBoatRacePage, BoatRacePage> {
  BoatHost& Boats() const final { return TManager::Instance(); }
  void OpenRules() const final {
    if constexpr (!std::is_void_v<TRules>) TRules::OpenUI();
  }
};

}  // namespace activities
