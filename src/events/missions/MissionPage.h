#pragma once
// The page of an event of missions: its stages as tabs, a row for each mission, and above them what claims fill. A row
// that is done is claimed by a tap; a whole stage that is done claims itself, and brings the next one. An event says
// what fills:
//
//   class UICtrlMissionControlMain : public EventWindowOf<UICtrlMissionControlMain, MissionControlActivityManager,
//                                                         UIViewMissionControlMain, MissionPage> {
//     void ShowTrack() override;
//     engine::Node& PlaceOf(const MissionClaim& claim) override;      // where its prize flies to
//     void Land(const MissionClaim& claim) override;
//     engine::Task<> OpenBox(MissionClaim& claim, engine::CancelToken shown) override;
//   };
#include "activities/EventWindow.h"
#include "engine/motion/Tween.h"
#include "events/missions/MissionEvent.h"
#include "ui/core/UIList.h"
#include "ui/guides/EnGuideType.h"
#include "ui/widgets/UIStateHandle.h"

namespace events {

class MissionStateHandle : public ui::UIStateHandle<MissionState> {};

// "Win three levels at the first try".
class UIItemMission : public ui::UIItemBase {
 public:
  void Show(const MissionEvent& event, int mission, int stage);
  void SetState(MissionState state) { stateHandle->ChangeState(state); }
  std::function<void(MissionState)> OnTap;

  IMAGES(asker, icon);
  PARTS(UIItemMissionPrize, prize);
  TEXTS(title, progressText);
  PARTS(ui::ProgressBar, progress);
  PARTS(MissionStateHandle, stateHandle);
  BUTTONS(button);
  NODES(claimEffect);

 private:
  void OnCreated() override;
};

class UIItemMissionStage : public ui::UIItemBase {
 public:
  void Show(int stage, const std::string& prizeIcon, bool isChosen);
  std::function<void()> OnTap;

  IMAGES(prizeIcon);
  TEXTS(stageTitle, stageTitleOn);
  NODES(Off, On);
  BUTTONS(toggle);

 private:
  void OnCreated() override;
};

struct UIViewMissionPage : UIViewEventWindow {
  BUTTONS(infoBtn);
  PARTS(ui::UIList, Stages, Missions);
  PARTS(ui::UIList, Prizes);  // on their way
};

class MissionPage : public EventWindow {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void OnEnd() override;

 protected:
  static constexpr int kLastPrizeText = 21200;
  MissionEvent& Missions() const { return static_cast<MissionEvent&>(*Event()); }

  virtual void ShowTrack() = 0;
  virtual engine::Node& PlaceOf(const MissionClaim& claim) = 0;
  virtual void Land(const MissionClaim& claim) = 0;
  // Takes out of it what it shows: of the rest, home tells who has left.
  virtual engine::Task<> OpenBox(MissionClaim& claim, engine::CancelToken shown) = 0;
  virtual void OpenRules() = 0;
  virtual ui::EnGuideType GuideType() const = 0;

 private:
  UIViewMissionPage& Parts() const { return static_cast<UIViewMissionPage&>(*View()); }
  void SelectStage(int stage);
  void OnTapMission(int index, MissionState state);
  void ClaimStage();
  engine::Task<> ShowClaims(std::vector<MissionClaim> claims, engine::CancelToken shown);
  engine::Task<> Fly(MissionClaim claim, engine::CancelToken shown);

  int m_stage = 0;           // that is shown
  int m_flying = 0;          // prizes
  bool m_isPlaying = false;  // a stage claims itself
  engine::Tween m_lastRow;   // is coming
};

}  // namespace events
