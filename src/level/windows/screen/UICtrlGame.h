#pragma once
// The screen over the board while a level is played: moves left, targets, the figure beside them, and the way
// to the settings. It follows the level by its events.
//
//   UICtrlGame::OpenUI();                        // before the level is shown
//   UICtrlGame::UICtrl()->OnGameUIPopTips();     // the panels come in, the targets fly to their places
#include "boosters/use/BoosterBar.h"
#include "level/windows/LevelKind.h"
#include "level/windows/screen/ScreenPanels.h"
#include "level/windows/screen/TopMonster.h"
#include "level/windows/screen/UICtrlGameStateHandle.h"
#include "level/windows/screen/UICtrlTarget.h"
#include "ui/core/UIList.h"
#include "ui/popups/UICtrlLayerChanger.h"

namespace level {

struct UIViewGame : ui::UIViewBase {
  PARTS(engine::Skeleton, TopMonsterRig);
  PARTS(UICtrlGameStateHandle, GameStateHandle);
  engine::Ref<engine::Skeleton> ActiveTopMonsterRig() const;
  TEXTS(LevelText);
  TEXTS(Limit_BitmapTxt);  // moves left
  NODES(LimitRoot_trans);
  PARTS(engine::Animation, LimitTxt_ani);
  NODES(LimitObjTrans);                  // the glow of the last moves lies here
  PARTS(engine::Animation, Cookie_ani);  // shaken while moves are added
  PARTS(ui::UIList, TargetList);
  NUMBER(TargetScaleUpToThree, 0);  // 0: as drawn
  NUMBER(TargetScaleFour, 0);
  NODES(CoinTargetParent, ConvertCoinGroup_obj);
  NODES(Boards_obj);  // of a level with several, one below the other: which it is, and a mark for each
  TEXTS(BoardText);
  PARTS(ui::UIList, BoardList);
  PARTS(engine::Animation, HidePanel_ani);  // moves both panels
  PARTS(engine::RectTransform, TopFather_obj, BottomFather_obj, TargetWell);
  NODES(TopMask_obj);  // keeps taps from the upper panel while a guide shows it
  NODES(Shuffling_obj);
  NODES(TargetShowPlace);  // where the targets are seen first
  LIST_OF(BoostGoData, BoostGoData_List);
  BUTTONS(SettingBtn_obj);
  BUTTONS(ShowObstacleInfo_btn);  // the targets
  NODES(ObstacleGuide_obj);       // shines behind them
  PARTS(engine::Skeleton, Swing);
  NODES(VelmiraRigBackground_obj);  // the swing again: it goes where an event borrows the figure
  IMAGES(Leaves_img);               // of the area, over its ropes
  NODES(EmotionFullScreenRoot);     // behind the panels, as large as the screen

  // --- where events show their panels ---
  NODES(UserProperty_rect, UltimateContent_rect, ActivityEffect_rect, ChampionsClashGameBanner_rect);
};

class UICtrlGame : public ui::UICtrlBase<UICtrlGame, UIViewGame, UICtrlOfLevel> {
 public:
  // What the board leaves free for the panels, in units of the interface.
  static float GetTopUIHeight();
  static constexpr float GetBottomUIHeight() { return 230; }
  static constexpr float GetTopUIGap() { return 35; }
  static constexpr float GetBottomUIGap() { return 35; }

  void OnEntryLevel();      // a board stands: moves, targets
  void OnNextBoard();       // the level's next one does
  void OnGameUIPopTips();   // shows the targets, and tells by "OnTargetTipsHasDone" that the level may begin
  void RequestTargetPos();  // tells the board where its pieces fly
  void ShowBoostUnlock(const std::function<void()>& done) { m_boosters.Unlock(done); }

  // For a guide to what stands on the upper panel: it is lifted above the guide, and put back.
  void StartGuideTopPanel();
  void FinishGuideTopPanel();

  engine::Node* EmotionFullScreenRoot() { return uiview->EmotionFullScreenRoot.Get(); }

  void RegisterEvent() override;
  void OnShow() override;
  void Close() override;
  void OnNewScreen() override;
  void OnEnd() override;
  void Tick() override;
  bool AndroidBackPressed() override;

 private:
  void Quit();
  // --- panels ---
  void PlayDropDown();
  void OnTargetTipsOver();
  void ClosePanels(std::string_view clip, bool top, bool bottom);
  void OnHidePanel();
  void OnHideGameBottomPanel();
  void OnShowGameBottomPanel();
  void OnNoMoreMatches();
  void OnShuffleEnd(bool isBoost);
  void OnClickSettingBtn();
  void OnClickObstacleInfo();
  void OnTiledStabled();
  void OnBoardShaken(bool isBig);
  void ShowObstacleGuide();
  void TickObstacleGuide(float step);
  void OnObstacleGuideEffectHide();
  void OnOneStepHasStabled();
  void OnUIShowHide(std::string uiName, bool isShow) { m_panels.OnUIShowHide(uiName, isShow); }
  void OnLevelPass() { m_panels.Tell(&EventPanel::OnLevelPass); }
  // --- moves: UICtrlGame_Moves.cpp ---
  void OnGameLimitChanged();
  bool IsLastMoves() const;
  void RemindOfMoves();
  void TickRemind(float step);
  void StopLimitAnimation();
  void OnGettedAddFiveRevard(int count, bool isInGame);
  void TickAddMoves(float step);
  void AddNextMoves();
  void EndAddMoves();
  void ShakeCounter();
  void OnLevelStepInRoleNervous();
  // --- targets: UICtrlGame_Targets.cpp ---
  void InitTargets();
  void ShowBoards();
  void SetTargetListCount(int count);
  void RemoveTargets();
  void FlyTargetsIn();
  void FlyHome(UICtrlTarget& slot, engine::Node* place);
  void OnTargetCountChange(int type, int amount, bool showEffect);
  void OnBonusTimeState(int negativeCoins);
  void OnConvertCoinCountChange(int negativeCoins);
  // --- the end ---
  void OnGameFailed(std::string reason);
  void OnDefeat();

  TopMonster m_monster;
  boosters::BoosterBar m_boosters;
  ScreenPanels m_panels;
  engine::Ref<ui::UICtrlLayerChanger> m_liftedTop;
  bool m_isBottomLeaving = false;            // unless it is called back meanwhile
  UICtrlTarget::List m_curTimeTargetsCtrls;  // in the order of the targets
  engine::Ref<UICtrlTarget> m_coinCounter;   // of the bonus
  float m_prepareAniWaitTimer = -1;          // until then; -1 while nothing waits, as with all timers here
  bool m_isNewLookDue = false;               // of an obstacle that the player knows from before
  float m_obstacleGuideTimer = -1;           // the targets shine so long

  engine::Ref<engine::Node> m_limitEff;
  float m_remindTimer = -1;
  struct AddedMoves {  // that count up
    int count = 0, added = 0, shakes = 0;
    bool isRunning = false, isInGame = false;
    float shakeTimer = 0, addTimer = 0;
  } m_addFive;
};

}  // namespace level
