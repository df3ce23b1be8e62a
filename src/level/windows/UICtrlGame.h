#pragma once
// The screen over the board while a level is played: moves left, targets, the figure beside them, and the way
// to the settings. It follows the level by its events.
//
//   UICtrlGame::OpenUI();                                  // before the level is shown
//   UICtrlGame::UICtrl()->OnGameUIPopTips();               // the panels come in, the targets fly to their
//   places
#include "level/windows/LevelEvents.h"
#include "level/windows/LevelKind.h"
#include "level/windows/TopMonster.h"
#include "level/windows/UICtrlGameStateHandle.h"
#include "level/windows/UICtrlTarget.h"
#include "ui/core/UIList.h"

namespace level {

struct UIViewGame : ui::UIViewBase {
  ui::Part<engine::Skeleton> TopMonsterRig{this, "TopMonsterRig"};
  ui::Part<UICtrlGameStateHandle> GameStateHandle{this, "GameStateHandle"};
  engine::Ref<engine::Skeleton> ActiveTopMonsterRig() const;
  ui::Part<ui::SimpleTextMeshPro> LevelText{this, "LevelText"};
  ui::Part<ui::SimpleTextMeshPro> Limit_BitmapTxt{this, "Limit_BitmapTxt"};  // moves left
  ui::Part<engine::Node> LimitRoot_trans{this, "LimitRoot_trans"};
  ui::Part<engine::Animation> LimitTxt_ani{this, "LimitTxt_ani"};
  ui::Part<engine::Node> LimitObjTrans{this, "LimitObjTrans"};  // the glow of the last moves lies here
  ui::Part<engine::Animation> Cookie_ani{this, "Cookie_ani"};   // shaken while moves are added
  ui::Part<ui::UIList> TargetList{this, "TargetList"};
  ui::Number TargetScaleUpToThree{this, "TargetScaleUpToThree", 0};  // 0: as drawn
  ui::Number TargetScaleFour{this, "TargetScaleFour", 0};
  ui::Part<engine::Node> CoinTargetParent{this, "CoinTargetParent"};
  ui::Part<engine::Node> ConvertCoinGroup_obj{this, "ConvertCoinGroup_obj"};
  ui::Part<engine::Animation> HidePanel_ani{this, "HidePanel_ani"};  // moves both panels
  ui::Part<engine::RectTransform> TopFather_obj{this, "TopFather_obj"};
  ui::Part<engine::RectTransform> BottomFather_obj{this, "BottomFather_obj"};
  ui::Part<engine::Node> Shuffling_obj{this, "Shuffling_obj"};
  ui::Part<engine::Node> TargetShowPlace{this, "TargetShowPlace"};  // where the targets are seen first
  ui::Part<ui::GUIButton> SettingBtn_obj{this, "SettingBtn_obj"};
  ui::Part<ui::GUIButton> ShowObstacleInfo_btn{this, "ShowObstacleInfo_btn"};         // the targets
  ui::Part<engine::Node> VelmiraRigBackground_obj{this, "VelmiraRigBackground_obj"};  // with the figure

  // --- where events show their panels ---
  ui::Part<engine::Node> UserProperty_rect{this, "UserProperty_rect"};
  ui::Part<engine::Node> UltimateContent_rect{this, "UltimateContent_rect"};
  ui::Part<engine::Node> ActivityEffect_rect{this, "ActivityEffect_rect"};
  ui::Part<engine::Node> ChampionsClashGameBanner_rect{this, "ChampionsClashGameBanner_rect"};
};

class UICtrlGame : public ui::UICtrlBase<UIViewGame> {
 public:
  static UICtrlGame* UICtrl();  // null while no level is seen
  static UICtrlGame* OpenUI();
  static void CloseUI();

  // What the board leaves free for the panels, in units of the interface.
  static float GetTopUIHeight() { return LevelEvents::Current().IsChampionsClashOpen() ? 500 : 370; }
  static constexpr float GetBottomUIHeight() { return 230; }
  static constexpr float GetTopUIGap() { return 35; }
  static constexpr float GetBottomUIGap() { return 35; }

  void OnEntryLevel();      // a board stands: moves, targets
  void OnGameUIPopTips();   // shows the targets, and tells by "OnTargetTipsHasDone" that the level may begin
  void RequestTargetPos();  // tells the board where its pieces fly

  void InitCtrl() override;
  void RegisterEvent() override;
  void Close() override;
  void DestroyImmediately() override;
  void Tick() override;
  bool AndroidBackPressed() override;

 private:
  void OnShow();
  void ShowEvents();
  void Quit();
  // --- panels ---
  void PlayDropDown();
  void OnTargetTipsOver();
  void ClosePanels(std::string_view clip, bool top, bool bottom);
  void OnHidePanel();
  void OnHideGameTopPanel();
  void OnHideGameBottomPanel();
  void OnShowGameBottomPanel();
  void OnNoMoreMatches();
  void OnShuffleEnd(bool isBoost);
  void OnClickSettingBtn();
  void OnClickObstacleInfo();
  void OnOneStepHasStabled();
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
  void SetTargetListCount(int count);
  void RemoveTargets();
  void FlyTargetsIn();
  void FlyHome(UICtrlTarget& slot, engine::Node* place);
  void OnTargetCountChange(int type, int amount, bool showEffect);
  void OnBonusTimeState(int negativeCoins);
  void OnConvertCoinCountChange(int negativeCoins);
  // --- the end ---
  void OnShowGameCompleteInterstitialAd();
  void InterstitialEnd();
  void OnOpenGameComplete();
  void OnGameFailed(std::string reason);
  void OnDefeat();

  TopMonster m_monster;
  std::vector<EventPanelPtr> m_panels;
  UICtrlTarget::List m_curTimeTargetsCtrls;  // in the order of the targets
  engine::Ref<UICtrlTarget> m_coinCounter;   // of the bonus
  float m_prepareAniWaitTimer = -1;          // until then; -1 while nothing waits

  engine::Ref<engine::Node> m_limitEff;
  float m_remindTimer = -1;
  struct AddedMoves {  // that count up
    int count = 0, added = 0, shakes = 0;
    bool isRunning = false, isInGame = false;
    float shakeTimer = 0, addTimer = 0;
  } m_addFive;
};

// The looks of the four kinds of levels.
class UICtrlGameNormal : public UICtrlGame {};
class UICtrlGameHardLevel : public UICtrlGame {};
class UICtrlGameSuperHardLevel : public UICtrlGame {};
class UICtrlGameOneHitWinLevel : public UICtrlGame {};

}  // namespace level
