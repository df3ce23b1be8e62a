#pragma once
// The nest: an island with three bosses. For each the player picks a partner, real or simulated. Won levels bring
// tokens, tokens turn a wheel, and its points hit the boss, as the partner's do. Each boss has three stages with a gift;
// every third one opens a box, and the ninth ends it all with the big prize.
//
//   wheel   DragonNestWheel.h; Spin() stores what a spin costs and brings before anything turns
//   island  TakeNewStages(), TakeFinalReward(): paid and marked in one step, then shown
//   bots/   simulated partners; M3DragonMgr.h: real ones, invitations, and the groups on the server
#include "activities/CollectingEvent.h"
#include "analytics/Report.h"
#include "events/nest/bots/DragonNestRobotManager.h"
#include "events/nest/DragonNestData.h"
#include "events/nest/DragonNestWheel.h"
#include "rewards/RewardCheckManager.h"

namespace events {

enum class DragonNestWheelBtnType { Normal = 1, Free, Strike };

struct DragonNestSpin {
  DragonNestWheelBtnType type{};
  int result = 0;  // a DragonNestWheelSlotType, or the points of a strike
  int multiplier = 1;
  DragonNestSpinAddScoreResult score;
};

struct DragonNestStage {
  int number = 0;             // 1 to 9, on the island
  rewards::RewardList box{};  // what the box that it opened has given; empty: it opened none
};

class DragonNestMgr
    : public CollectingEvent<TimeActivityOf<DragonNestMgr, DragonNestData, Poster_DragonNest>> {
 public:
  static constexpr int MAX_STAGE_COUNT = 9, STAGES_PER_BOX = 3, FINAL_BOX = 4;
  enum GuideStep {
    GUIDE_STEP_ICON = 1,
    GUIDE_STEP_INVITE,
    GUIDE_STEP_ENTER_BOSS,
    GUIDE_STEP_BOSS_SPIN,
    GUIDE_STEP_BOSS_MULTI_CHANGE,
    GUIDE_STEP_LONG_PRESS,
    GUIDE_STEP_STOP_AUTO
  };
  DragonNestMgr();
  std::string BuffIcon() const override { return "ui_dragon_nest_coin_icon"; }
  int RedPointCount() override { return Data().GetCanClaimStageRewardCount(); }
  int GetCurCollectScore() { return CollectedInLevel(); }  // of the next win

  // --- the run ---
  int LoopNum() const;
  std::vector<int> GetBossIDsByRow() const;  // of places 1 to 3, also after a run, until the next
  int GetBossIDBySlotID(int slotID) const;   // 0: there is no such place
  std::vector<int> GetShownBosses() const;   // by place: who stands there, or will
  bool IsNeedGuide(int step) const { return step == Data().GuideStep + 1; }
  void SetFinishedGuideStep(int step) { Data().GuideStep = step; }

  // --- the wheel ---
  DragonNestWheelBtnType SpinType() const;
  bool CanSpin(int slotID, int multiplier) const;  // the event runs, the boss stands, and it can be paid
  DragonNestSpin Spin(int slotID, int multiplier);
  rewards::RewardList ClaimStage(DragonSlotInfo& slot, int stage);  // one of its GetCanClaimStages()

  // --- the island ---
  std::vector<DragonNestStage> TakeNewStages();  // that it hasn't shown yet
  rewards::RewardList TakeFinalReward();         // empty: not yet. Otherwise the event is over
  static int BoxReward(int box);                 // a bundle of the reward table

  // --- partners ---
  DragonNestRobotManager& Robots() { return m_robots; }
  void OnGetAllGroupsInfo(const std::vector<std::shared_ptr<DragonNestGroupsData>>& groups);

  // --- reports: DragonNestMgr_Reports.cpp ---
  void LogMainShow(const std::string& pageFrom) const;
  void LogInviteSend(const char* friendType, int slotID) const;  // 0: for the first free place
  void LogInviteAccept(const char* friendType) const;
  void LogSpinShow(int slotID, int multiplier) const;
  void LogSpinResult(int slotID, int multiplier, bool isAuto) const;

 private:
  void OnOpen() override;
  void OnReady() override;
  void OnClose() override;
  void Tick() override;
  bool OnSettle() override;
  std::optional<EventPrize> DuePrize() override;
  int CollectedInLevel() override { return State() == ActivityState::ON ? WithBuffs(1) : 0; }
  void OnCollected(int count) override;
  void OnLevelEnds(LevelEnd end) override;
  void OnFocus(bool isFocused);
  void OpenStart(std::function<void()> onShown = {});
  bool IsWaitingForPartners() const;
  void ShowWhatIsLeft();

  analytics::Parameters Base() const;
  analytics::Parameters Progress() const;
  analytics::Parameters Scores() const;
  analytics::Parameters EventState() const;
  analytics::Parameters SlotOf(int slotID) const;
  analytics::Parameters BossOf(int slotID) const;
  void Report(const char* event, std::initializer_list<analytics::Parameters> blocks) const;
  void ReportStage(const DragonSlotInfo& slot, int stage) const;
  void ReportBox(int stageCount) const;
  void ReportFinish() const;

  DragonNestRobotManager m_robots;
  bool m_hasShownLastPage = false;
  int m_secondsAtEnd = 0;
};
inline DragonNestMgr& Nest() { return DragonNestMgr::Instance(); }

namespace event {
inline constexpr core::Event<> OnDragonNestSlotsUpdate{"OnDragonNestSlotsUpdate"};  // a partner has come
inline constexpr core::Event<> OnDragonNestScoreChange{"OnDragonNestScoreChange"};
}  // namespace event

}  // namespace events
