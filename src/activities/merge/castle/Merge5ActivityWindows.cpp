/*
 * Adds the animal and the book to the shared merge page. A tap on the animal goes to the manager,
 * and the board plays the steps that come back; OnStep then redraws the animal and may start a
 * guide. The page keeps no state of its own for either: both are drawn from the manager, the book
 * again whenever the catalog changes.
 */
#include "activities/merge/castle/Merge5ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/motion/Tween.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

using ui::CommonGuideHelper;

constexpr engine::Color kSky = engine::Color::Hex(0x4F8FE3), kTreetop = engine::Color::Hex(0x4C9A45);
constexpr int kCastleText = 916308, kFullText = 22711, kAnimalAudio = 619;
constexpr int kFeedText = 24434, kStonesText = 24508;
constexpr float kThinkTime = 2.5f, kPause = 0.6f;

static Merge5ActivityManager& Castle() { return Merge5ActivityManager::Instance(); }

// All that is shown may concern the animal or the book.
void UICtrlMerge5ActivityMain::RegisterEvent() {
  MergeWindow::RegisterEvent();
  AddUIClickEvent(uiview->AnimalBtn, [this] { TapAnimal(); });
  // The open bar needs the room, so the animal's button is hidden meanwhile.
  uiview->BubbleBar->OnOpen = [this](bool isOpen) { uiview->AnimalBtn->GetNode().SetActive(!isOpen); };
  AddUIClickEvent(uiview->bookBtn, [] { UICtrlMerge5Catalog::OpenUI(); });
  AddEvent(event::OnMergeCatalogChanged, engine::On<&UICtrlMerge5ActivityMain::ShowBook>(this));
  uiview->Board->Animal = &uiview->AnimalImg->GetNode();
  // The handler already in place is moved into the new one and still runs first; without that the
  // page would lose its shared reactions to steps.
  uiview->Board->OnStep = [this, shared = std::move(uiview->Board->OnStep)](const MergeStep& step) {
    shared(step);
    if (step.kind == MergeStep::Taken) CommonGuideHelper::TryCloseGuideAndGroupNext();
    const MergeItem* taken = step.kind == MergeStep::Taken ? Castle().ItemOf(step.item) : nullptr;
    // Food needs kFlyTime to reach the animal, which hops only as it arrives.
    if (taken && taken->Kind() == MergeBlockType::FeedItem)
      RegisterTimer(UIItemMergeBoard::kFlyTime, [this] { Hop(); });
    ShowAnimal();
    RegisterTimer(kPause, [this] { TryExplainAnimal(); });
  };
}

void UICtrlMerge5ActivityMain::OnShow() {
  // FitScreen copies the workshop's anchored height to the button, which only fits if both have
  // the same parent.
  uiview->AnimalBtn->GetNode().SetParent(uiview->Bakehouse->Parent(), false);
  MergeWindow::OnShow();
  uiview->thinkObj.SetActive(false);
  ShowAnimal();
  ShowBook();
}

// The animal stands beside the workshops, however tall the screen is.
void UICtrlMerge5ActivityMain::FitScreen() {
  MergeWindow::FitScreen();
  auto& place = engine::RectTransform::Ensure(uiview->AnimalBtn->GetNode());
  place.SetAnchoredPosition({place.GetAnchoredPosition().x,
                             engine::RectTransform::Of(*uiview->Bakehouse)->GetAnchoredPosition().y});
}

// ---------------------------------------------------------------- the animal

void UICtrlMerge5ActivityMain::TapAnimal() {
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  const bool wasAwake = Castle().IsAnimalAwake();
  MergeSteps steps = Castle().TapAnimal();
  Hop();
  // No steps can mean two things: awake, no stone could be placed, so a toast says why; asleep,
  // there is no food to eat, and the thought shows for 2.5 seconds.
  if (steps.empty()) {
    if (wasAwake) return void(ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kFullText)));
    uiview->thinkObj.SetActive(true);
    RegisterTimer(kThinkTime, [this] { uiview->thinkObj.SetActive(false); });
    return;
  }
  // The animal stands in as the board's source just for this call, so that the steps start from
  // it; the old source is put back right after.
  const auto source = std::exchange(uiview->Board->Source, uiview->Board->Animal);
  uiview->Board->Play(std::move(steps));
  uiview->Board->Source = source;
  ShowAnimal();
}

void UICtrlMerge5ActivityMain::Hop() {
  engine::Node& animal = uiview->AnimalImg->GetNode();
  // Ends a hop that is still running, so that quick taps don't set two punches on one scale.
  engine::KillTweens(&animal, true);
  engine::TweenPunchScale(&animal, {0.16f, -0.16f, 0}, 0.4f, 6);
  app::AudiosManager::Instance().PlayOneShot(kAnimalAudio);
}

void UICtrlMerge5ActivityMain::ShowAnimal() {
  const bool isAwake = Castle().IsAnimalAwake();
  core::Utils::SetSprite(uiview->AnimalImg,
                         isAwake ? "ui_merge5activity_1_beaver" : "ui_merge5activity_1_beaver_asleep");
  uiview->Asleep.SetActive(!isAwake);
  uiview->Stones.SetActive(isAwake);
  uiview->StonesText->SetString(std::to_string(Castle().GetAnimalRemainDropCount()));
}

// Once, as there is food for it, and once as it has eaten.
void UICtrlMerge5ActivityMain::TryExplainAnimal() {
  enum { GuideFeedAnimal = 8, GuideFeedAnimalAfterFeed = 9 };
  if (CommonGuideHelper::IsGuiding() || !Castle().IsFinishedNewGuide()) return;
  const auto food = Castle().GetFeedableTiledItem();
  const bool isToFeed = food && Castle().NeedGuide(GuideFeedAnimal);
  // Feeding comes first; the second guide needs an animal that is awake. isToFeed implies that
  // food holds a cell, which makes *food valid below.
  if (!isToFeed && !(Castle().IsAnimalAwake() && Castle().NeedGuide(GuideFeedAnimalAfterFeed))) return;
  // Copied into EndAct, which may run after this function has returned.
  const int step = isToFeed ? GuideFeedAnimal : GuideFeedAnimalAfterFeed;
  CommonGuideHelper::StartGuide(
      {.ResponseArea =
           isToFeed ? uiview->Board->PlaceOf(*food) : engine::RectTransform::Of(uiview->AnimalBtn->GetNode()),
       .ContentTxt = config::GameTable::GetStr(isToFeed ? kFeedText : kStonesText),
       .GuideStyle = ui::EnGuideStyle::Hand,
       .EndAct = [step] { Castle().OnFinishGuide(step); }});
}

void UICtrlMerge5ActivityMain::ShowBook() {
  const int waiting = Castle().GetCatalogRedDotCount();
  uiview->bookGreenObj.SetActive(waiting > 0);
  uiview->bookGreenNumText->SetString(std::to_string(waiting));
}

// A full book opens by itself for its prize; the pass may come first.
void UICtrlMerge5ActivityMain::Tick() {
  MergeWindow::Tick();
  // A callback that is already waiting is left alone, and a later tick tries again. The prize is
  // checked once more inside, since it may have been claimed before the page is idle.
  if (Castle().IsCatalogFinishRewardClaimable() && !Castle().WhenPageIsIdle)
    Castle().WhenPageIsIdle = [] {
      if (Castle().IsCatalogFinishRewardClaimable()) UICtrlMerge5Catalog::OpenUI();
    };
}

// ---------------------------------------------------------------- what the page asks

void UICtrlMerge5ActivityMain::ShowRules() { UICtrlMerge5ActivityInstruction::OpenUI(); }

void UICtrlMerge5ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(Game(), std::move(prize), kCastleText, {kSky, kSky, kTreetop}, std::move(then));
}

}  // namespace activities
