/*
 * Declares the windows around the houses and the parts that each one binds. The page over a house
 * is driven through its public methods: RefreshNextNode puts up a step, and HideStepUI takes it
 * away. The level screen can be told to hint at a first move, and its end window is given whether
 * the level was lost.
 */
#pragma once
// Around the houses: the list of them, the page over one, the screen of its levels, and how they end.
#include "home/icons/UICtrlIconBase.h"
#include "level/windows/screen/UICtrlGameLite.h"
#include "minigames/house/StoryMiniGameManager.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace minigames {

// ---------------------------------------------------------------- at home

class UICtrlIconStoryMiniGame : public home::UICtrlIconBase<UICtrlIconStoryMiniGame> {
  void OnInit() override;
  void SpanTick() override;
  void OnClickBtn() override;
};

// A house in a list: as it is found, or finished.
struct UIViewStoryMiniGameAreaItem : ui::UIViewBase {
  PARTS(engine::RectTransform, Ground);
  IMAGES(AreaImg);
  TEXTS(StageTxt, DescTxt, RewardCountTxt);
  NODES(CoinObj, CheckObj, LockObj);
  BUTTONS(HelpBtn);
};
// One cell for both the list of houses and the reward window. What it shows depends on Index,
// which OnRefresh reads each time.
class UIItemStoryMiniGameAreaList
    : public ui::UICtrlBase<UIItemStoryMiniGameAreaList, UIViewStoryMiniGameAreaItem,
                            ui::GUIInfiniteScrollViewItemBase<>> {
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }

 private:
  // Waits until the scene's resources are ready, then refreshes the cell.
  engine::Task<> RefreshOnceHere(int sceneID, engine::CancelToken shown);
};

struct UIViewStoryMiniGameAreaList : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BlackBackBtn);
  PARTS(ui::GUIInfiniteScrollView, AreaScrollView);
};
class UICtrlStoryMiniGameAreaList
    : public ui::UICtrlBase<UICtrlStoryMiniGameAreaList, UIViewStoryMiniGameAreaList> {
  void InitCtrl() override;
};

// ---------------------------------------------------------------- over a house

struct UIViewStoryMiniGameMain : ui::UIViewBase {
  NODES(Node, ClickHand, Task);
  TEXTS(TaskTxt);
  BUTTONS(BuildBtn);
  IMAGES(BuildIcon, FlyObj_img);
};
class UICtrlStoryMiniGameMain : public ui::UICtrlBase<UICtrlStoryMiniGameMain, UIViewStoryMiniGameMain> {
 public:
  void RefreshNextNode(const StoryMiniGameStepTableData& step);
  void HideStepUI();
  // The step is copied, since the task may outlive the caller's reference.
  engine::Task<> PlayTargetFlyAnimation(StoryMiniGameStepTableData step, engine::CancelToken alive);

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void PlaceTask();
  engine::Task<> ShowHandLater(engine::CancelToken waits);
  // Holds the wait for the hand: a new step replaces it, and hiding the step ends it.
  engine::CancelSource m_hand;
};

// ---------------------------------------------------------------- its levels

class UICtrlStoryMiniGameLevel : public level::UICtrlGameLite {
 public:
  void GuideFirstMove() { m_isGuideDue = true; }  // as soon as the board rests

 private:
  void RegisterEvent() override;
  void OnBoardReady();
  void OnBackButtonClicked() override;
  void OnTargetNumDisplayCompleted() override;
  bool AndroidBackPressed() override;
  // Set by GuideFirstMove and cleared at the next rest of the board, so one call gives at most one
  // hint.
  bool m_isGuideDue = false;
};

struct StoryMiniGameLevelEndData {
  bool isLost = false;  // else the player turns back
};
struct UIViewStoryMiniGameLevelEnd : ui::UIViewBase {
  TEXTS(Title_txt);
  IMAGES(CollectObj_img);
  BUTTONS(RetryBtn_btn, QuitBtn_btn, CloseBtn_btn);
};
class UICtrlStoryMiniGameLevelEnd
    : public ui::UICtrlBase<UICtrlStoryMiniGameLevelEnd, UIViewStoryMiniGameLevelEnd,
                            ui::Shows<StoryMiniGameLevelEndData>> {
  void RegisterEvent() override;
  void OnShow() override;
  // The back key does the same as the close button: after a loss that is leaving, otherwise going
  // on.
  bool AndroidBackPressed() override { return GoBack(), true; }
  void GoBack();  // to the level, where it can still be won
};

// ---------------------------------------------------------------- a house is finished

struct UIViewStoryMiniGamePassReward : ui::UIViewBase {
  TEXTS(RewardCountTxt);
  PARTS(ui::GUIInfiniteScrollView, StageScrollView);
  BUTTONS(ContinueBtn);
  NODES(Title);
};
// Opens on the house just passed, waits two seconds and scrolls to the next one if there is
// another to show. The button and the back key both leave through GoHome.
class UICtrlStoryMiniGamePassReward
    : public ui::UICtrlBase<UICtrlStoryMiniGamePassReward, UIViewStoryMiniGamePassReward> {
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  bool AndroidBackPressed() override { return GoHome(), true; }
  void ShowNextHouse();
  void GoHome();
};

}  // namespace minigames
