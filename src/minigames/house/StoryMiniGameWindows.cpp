/*
 * Fills the house windows and passes the player's answers on. The list of houses and the reward
 * window draw the same cell, which finds its house by index. Over a house, the page shows the next
 * step with its task, and a tap goes to the current house context; the level screen and its end
 * window report to that context too. There may be no context, so each use checks for null.
 */
#include "minigames/house/StoryMiniGameWindows.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "board/map/BoardEvents.h"
#include "engine/base/Format.h"
#include "engine/motion/Sequence.h"
#include "level/guides/NewbieGuideManager.h"
#include "minigames/house/StoryMiniGameController.h"
#include "minigames/MiniGamesManager.h"
#include "ui/popups/PlaceIn.h"

namespace minigames {

using LevelEnd = StoryMiniGameContext::LevelEnd;

namespace {

int HouseCount() { return int(StoryMiniGameManager::GetAllStoryMiniGames().size()); }

// The index at which the list opens. With all houses completed, or none at all, it is 0.
int FirstUncompleted() {
  const auto games = StoryMiniGameManager::GetAllStoryMiniGames();
  const auto first = std::ranges::find_if(
      games, [](const auto* game) { return !StoryMiniGameManager::IsGameCompleted(game->SceneID); });
  return first == games.end() ? 0 : int(first - games.begin());
}

void EndLevel(LevelEnd end) {
  if (StoryMiniGameContext* house = StoryMiniGameController::CurrentContext()) house->EndLevel(end);
}

void ShowIcon(engine::Image& image, const std::string& sprite) {
  image.sprite = assets::AssetManager::LoadSprite(sprite);
}

// A house that is begun has a picture for each step. After the last one it is finished, though he may have left before he
// saw that.
std::string AsFarAsBuilt(const std::string& asFound, const std::string& finished, int sceneID) {
  // Of five steps, none completed gives the picture as found, two give its name with "_2", and
  // five give the finished one.
  const size_t steps = StoryMiniGameManager::GetCompletedStepOrders(sceneID).size();
  if (steps == 0) return asFound;
  const size_t all = config::GameTable::StoryMiniGameStepTableAsset.GetSortedSteps(sceneID).size();
  return steps < all ? engine::Format("{}_{}", asFound, steps) : finished;
}

}  // namespace

// ---------------------------------------------------------------- at home

void UICtrlIconStoryMiniGame::OnInit() { analytics::Report("Fixhouse_Icon_Show"); }

void UICtrlIconStoryMiniGame::SpanTick() {
  if (!StoryMiniGameManager::Instance().CheckIconActive()) return DynamicDestroy();
  ShowRedPoint(StoryMiniGameManager::HousesThatWait(), false);
}

void UICtrlIconStoryMiniGame::OnClickBtn() { UICtrlStoryMiniGameAreaList::OpenUI(); }

void UICtrlStoryMiniGameAreaList::InitCtrl() {
  uiview->AreaScrollView->InitWithIndex(HouseCount(), FirstUncompleted(), [](engine::Node* root) {
    return UIItemStoryMiniGameAreaList::OpenChildUI(root);
  });
}

void UIItemStoryMiniGameAreaList::RegisterEvent() {
  AddUIClickEvent(uiview->HelpBtn, [this] {
    const auto games = StoryMiniGameManager::GetAllStoryMiniGames();
    // The list closes only if the house was entered; otherwise the player stays in it.
    if (StoryMiniGameManager::Instance().EnterMiniGame(games.at(size_t(Index))->ID, "icon"))
      UICtrlStoryMiniGameAreaList::CloseUI();
  });
}

void UIItemStoryMiniGameAreaList::OnRefresh() {
  constexpr int kStageText = 23979, kLevelsLeftText = 23970, kComesText = 23909;
  const auto stage = StoryMiniGameManager::Instance().GetRewardStageData(Index);
  if (!stage) return;
  const StoryMiniGameTableData& game =
      *StoryMiniGameManager::GetAllStoryMiniGames()[size_t(stage->StageIndex)];
  uiview->StageTxt->SetStringFormat(kStageText, stage->StageNumber);
  uiview->DescTxt->SetString(game.DescID);
  // Replaces the description just set: a locked house says how many levels are left.
  if (stage->IsLocked) uiview->DescTxt->SetStringFormat(kLevelsLeftText, stage->LeftLevelCount);
  uiview->RewardCountTxt->SetString("+" + std::to_string(StoryMiniGameManager::GetRewardCount(game)));
  // The same cells tell how it goes on.
  const bool isAtHome = UICtrlStoryMiniGameAreaList::UICtrl() != nullptr;
  // While the list of houses is open, the cell takes the list's pictures; otherwise, as in the
  // reward window, it takes those of the stage data.
  const std::string& before = isAtHome ? game.AreaPlayListBeforeBg : stage->BeforeBg;
  const std::string& after = isAtHome ? game.AreaPlayListAfterBg : stage->AfterBg;
  ShowIcon(*uiview->AreaImg, stage->IsCompleted ? after : AsFarAsBuilt(before, after, game.SceneID));
  uiview->DescTxt.SetActive(!stage->IsCompleted);
  uiview->CheckObj.SetActive(stage->IsCompleted);
  constexpr float kCard = 704, kWithoutWords = 566;
  uiview->Ground->SetHeight(stage->IsCompleted ? kWithoutWords : kCard);
  uiview->CoinObj.SetActive(!stage->IsCompleted);
  uiview->LockObj.SetActive(stage->IsLocked);
  const bool isOpen = isAtHome && !stage->IsCompleted && !stage->IsLocked;
  const bool canHelp = isOpen && StoryMiniGameManager::IsSceneResourceReady(game.SceneID);
  // An open house whose resources are not there yet shows a text in place of the button and waits
  // for them. Once they are ready, the refresh that follows does not start another wait for that
  // house.
  if (isOpen && !canHelp) {
    uiview->DescTxt->SetString(kComesText);
    RefreshOnceHere(game.SceneID, Alive()).Start();
  }
  uiview->HelpBtn.SetActive(canHelp);
  // Beside the button, or in the middle of the card.
  constexpr float kBeside = 470, kWhole = 770;
  engine::RectTransform* text = engine::RectTransform::Of(uiview->DescTxt->GetNode());
  text->SetWidth(canHelp ? kBeside : kWhole);
  // Beside the button the middle moves by (470 - 770) / 2 = -150 while the width shrinks by 300,
  // so with a centred pivot the left edge stays where it was.
  text->SetAnchoredPosition({canHelp ? (kBeside - kWhole) / 2 : 0, text->GetAnchoredPosition().y});
}

// Looks at once and then every second. The refresh at the end reads Index anew and redraws the
// whole cell.
engine::Task<> UIItemStoryMiniGameAreaList::RefreshOnceHere(int sceneID, engine::CancelToken) {
  while (!StoryMiniGameManager::IsSceneResourceReady(sceneID)) co_await engine::Seconds(1);
  OnRefresh();
}

// ---------------------------------------------------------------- over a house

void UICtrlStoryMiniGameMain::RegisterEvent() {
  AddUIClickEvent(uiview->BuildBtn, [this] {
    // Hide first: if the house puts up a new node in answer, hiding afterwards would take that one
    // away.
    HideStepUI();
    if (StoryMiniGameContext* house = StoryMiniGameController::CurrentContext()) house->OnNodeClicked();
  });
}

void UICtrlStoryMiniGameMain::HideStepUI() {
  // Otherwise the pending wait would still switch the hand on after the node is hidden.
  m_hand.Cancel();
  uiview->Node.SetActive(false);
  uiview->Task.SetActive(false);
}

void UICtrlStoryMiniGameMain::OnShow() {
  uiview->Node.SetActive(false);
  uiview->FlyObj_img.SetActive(false);
}

// The page of the house and the windows lie in the same world.
void UICtrlStoryMiniGameMain::RefreshNextNode(const StoryMiniGameStepTableData& step) {
  constexpr float kPixels = 100;
  ShowIcon(*uiview->BuildIcon, step.StepIconResName);
  // Table positions count 100 to a world unit: 250 and -430 become 2.5 and -4.3. The depth stays
  // as it is.
  uiview->Node->SetPosition({step.NodePosX / kPixels, step.NodePosY / kPixels, uiview->Node->Position().z});
  uiview->Node.SetActive(true);
  const auto* house = StoryMiniGameManager::GetGameBySceneID(step.SceneID);
  if (house) uiview->TaskTxt->SetString(house->DescID);
  uiview->Task.SetActive(house != nullptr);
  // Needs the node at its new position, since it measures from there.
  PlaceTask();
  // Cancel before taking the token: the old wait ends, and the new one is not cancelled with it.
  m_hand.Cancel();
  ShowHandLater(m_hand.Token()).Start();
}

// At the foot of the screen, or at its head where the step is near the foot.
void UICtrlStoryMiniGameMain::PlaceTask() {
  constexpr float kFromFoot = 190, kFromHead = 280, kBetween = 20;
  auto& task = engine::RectTransform::Ensure(*uiview->Task);
  const float foot = engine::RectTransform::Of(uiview->GetNode())->LocalRect().y;
  const float step = ui::PlaceIn(*uiview, engine::RectTransform::Ensure(*uiview->Node)).y;
  // The step is low if a task at the foot would come within 20 units of it. With the foot at -960
  // and a task 200 high, the limit is -960 + 190 + 100 + 20 = -650; a step at -700 sends the task
  // to the head.
  const bool isLow = step < foot + kFromFoot + task.Size().y / 2 + kBetween;
  task.SetAnchors({0.5f, isLow ? 1.0f : 0.0f});
  task.SetAnchoredPosition({0, isLow ? -kFromHead : kFromFoot});
}

// Hides the hand and shows it after eight seconds, unless a new step or HideStepUI cancels the
// token before that.
engine::Task<> UICtrlStoryMiniGameMain::ShowHandLater(engine::CancelToken) {
  constexpr float GUIDE_TIPS_DELAY = 8;
  uiview->ClickHand.SetActive(false);
  co_await engine::Seconds(GUIDE_TIPS_DELAY);
  uiview->ClickHand.SetActive(true);
}

engine::Task<> UICtrlStoryMiniGameMain::PlayTargetFlyAnimation(StoryMiniGameStepTableData step,
                                                               engine::CancelToken) {
  constexpr float kComes = 0.3f, kWaits = 0.25f, kFlies = 0.45f;
  engine::Node* thing = &uiview->FlyObj_img->GetNode();
  constexpr int FLY_OBJ_SOUND_ID = 783;
  const engine::Vec3 middle = thing->Parent()->Position();
  app::AudiosManager::Instance().PlayLimitSound(FLY_OBJ_SOUND_ID);
  ShowIcon(*uiview->FlyObj_img, step.StepIconResName);
  thing->SetPosition(middle);
  thing->SetLocalScale(0.1f);
  thing->SetActive(true);
  // The target is read while the sequence is built, so the node must already stand at its step.
  co_await engine::MakeSequence()
      .Append(engine::TweenScale(thing, 1.6f, kComes).SetEase(engine::Ease::OutBack))
      .AppendInterval(kWaits)
      .Append(engine::TweenMoveWorld(thing, uiview->Node->Position(), kFlies).SetEase(engine::Ease::InCubic))
      .Join(engine::TweenScale(thing, 0.6f, kFlies));
  thing->SetActive(false);
}

// ---------------------------------------------------------------- its levels

void UICtrlStoryMiniGameLevel::RegisterEvent() {
  UICtrlGameLite::RegisterEvent();
  AddEvent(board::event::OnTiledStabled, engine::On<&UICtrlStoryMiniGameLevel::OnBoardReady>(this));
}

void UICtrlStoryMiniGameLevel::OnBoardReady() {
  constexpr float kToLookAtIt = 0.6f;
  // The board can come to rest many times; taking the flag away here lets only the first rest
  // after GuideFirstMove lead to a hint.
  if (!std::exchange(m_isGuideDue, false)) return;
  RegisterTimer(kToLookAtIt, [this] {
    // Checked again after the delay, as the player may have moved or opened the end window
    // meanwhile.
    if (IsBoardStable() && !UICtrlStoryMiniGameLevelEnd::UICtrl())
      level::NewbieGuideManager::Instance().ShowAMove();
  });
}

void UICtrlStoryMiniGameLevel::OnBackButtonClicked() { UICtrlStoryMiniGameLevelEnd::OpenUI(); }

void UICtrlStoryMiniGameLevel::OnTargetNumDisplayCompleted() {
  if (StoryMiniGameContext* house = StoryMiniGameController::CurrentContext())
    house->OnTargetNumDisplayCompleted();
}

bool UICtrlStoryMiniGameLevel::AndroidBackPressed() {
  if (IsBoardStable()) OnBackButtonClicked();
  // The key counts as handled even while the board moves, when nothing is opened.
  return true;
}

void UICtrlStoryMiniGameLevelEnd::RegisterEvent() {
  AddUIClickEvent(uiview->RetryBtn_btn, [this] { Answer([] { EndLevel(LevelEnd::Again); }); });
  AddUIClickEvent(uiview->QuitBtn_btn, [this] { Answer([] { EndLevel(LevelEnd::Left); }); });
  AddUIClickEvent(uiview->CloseBtn_btn, [this] { GoBack(); });
}

void UICtrlStoryMiniGameLevelEnd::OnShow() {
  constexpr int kLostText = 20328, kLeaveText = 20929;
  uiview->Title_txt->SetString(m_data.isLost ? kLostText : kLeaveText);
  const StoryMiniGameContext* house = StoryMiniGameController::CurrentContext();
  if (house && house->CurrentStep()) ShowIcon(*uiview->CollectObj_img, house->CurrentStep()->StepIconResName);
}

void UICtrlStoryMiniGameLevelEnd::GoBack() {
  // Copied so that the answer does not reach into the window when it runs. Closing the window
  // after a loss counts as leaving; if the player had only turned back, nothing is reported and
  // the level goes on.
  const bool isLost = m_data.isLost;
  Answer([isLost] {
    if (isLost) EndLevel(LevelEnd::Left);
  });
}

// ---------------------------------------------------------------- a house is finished

void UICtrlStoryMiniGamePassReward::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueBtn, [this] { GoHome(); });
}

void UICtrlStoryMiniGamePassReward::InitCtrl() {
  // Starts at the house just passed, so that ShowNextHouse can scroll away from it later.
  uiview->StageScrollView->InitWithIndex(
      HouseCount(), StoryMiniGameManager::Instance().PassedStageIndex(),
      [](engine::Node* root) { return UIItemStoryMiniGameAreaList::OpenChildUI(root); });
}

void UICtrlStoryMiniGamePassReward::OnShow() {
  uiview->RewardCountTxt->SetString(std::to_string(StoryMiniGameManager::Instance().TotalRewardCoinCount()));
}

void UICtrlStoryMiniGamePassReward::OnOpenAnimationEnd() {
  constexpr float kIsSeen = 2;
  RegisterTimer(kIsSeen, [this] { ShowNextHouse(); });
}

void UICtrlStoryMiniGamePassReward::ShowNextHouse() {
  constexpr float kSeconds = 0.6f;
  const StoryMiniGameManager& houses = StoryMiniGameManager::Instance();
  const int next = houses.GetNextFocusIndexAfterPass();
  // With no other house to go to, the list stays put and the title does not fade.
  if (next == houses.PassedStageIndex()) return;
  uiview->StageScrollView->ScrollToIndex(next, {}, kSeconds);
  engine::TweenFade(uiview->Title.Get(), 0, kSeconds);
}

void UICtrlStoryMiniGamePassReward::GoHome() {
  Answer([] { MiniGamesManager::Instance().GoOutMiniGames(); });
}

}  // namespace minigames
