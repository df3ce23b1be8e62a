/*
 * Runs the island window: it draws the stages won, the boxes, the bosses and the tokens, and plays
 * what was newly won. The data is read from NestData and Nest() at each refresh; the window itself
 * keeps only m_stages, the show that is running. OnShow first draws the present state, then
 * CheckPlayIslandAnim takes new stages and the final prize and hands them to PlayStages, which
 * plays them one after another. Fight opens the wheel, and when that closes the same check runs
 * again. While the show lasts, TakesTaps is false.
 */
#include "events/nest/UICtrlDragonNestMain.h"

#include "activities/LastPrize.h"
#include "activities/race/RaceHost.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "events/nest/DragonNestWindows.h"
#include "events/nest/UICtrlDragonNestInvite.h"
#include "events/nest/UICtrlDragonNestWheel.h"
#include "home/profile/UIItemCommonHead.h"
#include "rewards/ui/RewardTips.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using config::GameTable::GetStr;

namespace {

constexpr int kTokensText = 23134, kOpenBoxText = 23074, kInviteText = 23099, kLastPrizeText = 919701;
constexpr int kStageAudio = 919770, kLastAudio = 771;
constexpr float kBeforeStages = 0.5f, kLandTime = 0.6f, kHeadTime = 0.4f, kFireworksTime = 2;
constexpr engine::Color kDusk = engine::Color::Hex(0x5A48B4);

}  // namespace

void UICtrlDragonNestMain::RegisterEvent() {
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlDragonNestInstruction::OpenUI(); });
  AddUIClickEvent(uiview->CoinBtn, [] { ui::UICtrlCommonToast::OpenUI(GetStr(kTokensText)); });
  AddUIClickEvent(uiview->FinalRewardBtn, [this] {
    rewards::ShowBundleTips(DragonNestMgr::BoxReward(DragonNestMgr::FINAL_BOX),
                            uiview->FinalRewardBtn->GetNode());
  });
  // Slots count from 1, the list from 0. Each callback copies its slot number, as the loop
  // variable is gone when the button is tapped. OpenBtn and BackBtn both lead to the wheel of that
  // slot.
  for (int slot = 1; slot <= int(uiview->InfoContents.size()); ++slot) {
    const UIItemDragonNestInfoContent& place = *uiview->InfoContents[size_t(slot) - 1];
    AddUIClickEvent(place.InviteBtn, [this, slot] { Invite(slot); });
    for (const auto& button : {place.OpenBtn.Get(), place.BackBtn.Get()})
      AddUIClickEvent(button, [this, slot] { Fight(slot); });
  }
  AddEvent(event::OnDragonNestSlotsUpdate, engine::On<&UICtrlDragonNestMain::OnPartners>(this));
  AddEvent(event::OnDragonNestScoreChange, engine::On<&UICtrlDragonNestMain::RefreshView>(this));
}

void UICtrlDragonNestMain::OnShow() {
  // The robots move on before anything is drawn, so that the refresh below already shows what they
  // did.
  if (Nest().IsRunning()) Nest().Robots().Advance();
  ShowClock(std::max(0.0, Nest().RemainTime()));
  RefreshView();
  ShowIsland(NestData().CurStageNum);
  for (int box = 1; box <= int(uiview->BoxList.size()); ++box) {
    // Box n is open once n times STAGES_PER_BOX stages are won. With three stages to a box, five
    // won stages open box 1 (5 >= 3) but not box 2 (5 < 6).
    const bool isOpen = NestData().CurStageNum >= box * DragonNestMgr::STAGES_PER_BOX;
    uiview->BoxList[size_t(box) - 1]->Set(
        {.bundleId = DragonNestMgr::BoxReward(box),
         .look = rewards::PrizeBox::LookOfStage(box),
         .state = isOpen ? rewards::PrizeBoxState::Open : rewards::PrizeBoxState::Shut,
         .openText = kOpenBoxText});
  }
  uiview->Fireworks.SetActive(false);
  NestData().NewUserInfo->IsEnterMainPanel = true;
  // Whoever sees this window has found the icon, so that step of the guide counts as done.
  if (Nest().IsNeedGuide(DragonNestMgr::GUIDE_STEP_ICON))
    Nest().SetFinishedGuideStep(DragonNestMgr::GUIDE_STEP_ICON);
  Nest().LogMainShow(CameFrom());
  CheckPlayIslandAnim();
}

void UICtrlDragonNestMain::OnEnd() { core::EventDispatcher::Notify(event::OnDragonNestScoreChange); }

void UICtrlDragonNestMain::RefreshView() {
  uiview->CoinNumText->SetString(core::Utils::GetNumberString(NestData().CoinNum));
  for (int slot = 1; slot <= int(uiview->InfoContents.size()); ++slot)
    uiview->InfoContents[size_t(slot) - 1]->RefreshContent(slot);
}

// The slots are redrawn first, because the guide then points at one of their buttons. A new
// partner can also change which step is due.
void UICtrlDragonNestMain::OnPartners() {
  RefreshView();
  TryStartGuide();
}

// ---------------------------------------------------------------- the island comes to life

void UICtrlDragonNestMain::ShowIsland(int stages) {
  // Stage n lies at index n - 1, so with four stages won the indexes 0 to 3 are shown. Lands is
  // read at the same index and must not be shorter than Things.
  for (int stage = 0; stage < int(uiview->Things.size()); ++stage) {
    uiview->Lands[size_t(stage)]->SetActive(stage < stages);
    uiview->Things[size_t(stage)]->GetNode().SetActive(stage < stages);
  }
}

// The player has everything before he sees it; until it was shown, he can tap nothing.
void UICtrlDragonNestMain::CheckPlayIslandAnim() {
  // A running show is left alone: a new task would take the place of the one in m_stages. Nothing
  // is taken in that case, so a later call can still find it.
  if (IsSendingReward()) return;
  std::vector<DragonNestStage> stages = Nest().TakeNewStages();
  rewards::RewardList prize = Nest().TakeFinalReward();
  // With nothing new m_stages stays as it is, and taps aren't blocked. The task takes over both
  // lists by move; the token from Alive() goes on to the boxes.
  if (!stages.empty() || !prize.empty()) m_stages = PlayStages(std::move(stages), std::move(prize), Alive());
}

engine::Task<> UICtrlDragonNestMain::PlayStages(std::vector<DragonNestStage> stages,
                                                rewards::RewardList prize, engine::CancelToken shown) {
  co_await engine::Seconds(kBeforeStages);
  // Each stage is awaited with its box, so two never play at once. The refresh in between keeps
  // tokens and bosses up to date during a long show.
  for (DragonNestStage& stage : stages) {
    co_await PlayIslandAnim(std::move(stage), shown);
    RefreshView();
  }
  // Without the final prize the show ends here and the player can tap again. With it, the window
  // closes itself after the prize was shown; the Ref is tested because the window may have gone
  // before that.
  if (prize.empty()) co_return;
  app::AudiosManager::Instance().PlayOneShot(kLastAudio);
  uiview->Fireworks.SetActive(true);
  if (auto* head = home::UIItemCommonHead::OpenUI(uiview->PlayerHeadRoot.Get())) head->SetIsSelf(true);
  // With From() the 0 is where the scale starts and not where it ends, so the head grows to its
  // usual size.
  engine::TweenScale(uiview->PlayerHeadRoot.Get(), 0, kHeadTime).From().SetEase(engine::Ease::OutBack);
  co_await engine::Seconds(kFireworksTime);
  ShowLastPrize(std::move(prize), kLastPrizeText, kDusk, {}, [page = engine::Ref(this)] {
    if (page) page->Destroy();
  });
}

engine::Task<> UICtrlDragonNestMain::PlayIslandAnim(DragonNestStage stage, engine::CancelToken shown) {
  const size_t index = size_t(stage.number) - 1;
  engine::Node& land = *uiview->Lands[index];
  engine::Animation& thing = *uiview->Things[index];
  app::AudiosManager::Instance().PlayOneShot(kStageAudio);
  engine::Node& shine = uiview->Shine->GetNode();
  shine.SetPosition(thing.GetNode().Position());
  shine.SetActive(false);  // its sparks begin anew
  shine.SetActive(true);
  uiview->Shine->Play("nest_shine");
  land.SetActive(true);
  engine::TweenFade(&land, 1, kLandTime).StartAt(0);
  thing.GetNode().SetActive(true);
  // Play gives the length of the animation in seconds, so the wait ends together with it.
  co_await engine::Seconds(thing.Play("nest_comes_to_life"));
  // Only a stage that completes a box goes on. With three to a box, stage 5 leaves a remainder of
  // 2 and ends here; stage 6 leaves 0, and its index 5 divided by 3 gives 1, the second box.
  if (stage.number % DragonNestMgr::STAGES_PER_BOX > 0) co_return;
  co_await uiview->BoxList[index / DragonNestMgr::STAGES_PER_BOX]->OpenWith(std::move(stage.box), shown);
}

// ---------------------------------------------------------------- the bosses

void UICtrlDragonNestMain::Invite(int slotIndex) {
  if (!Nest().IsRunning()) return void(ui::UICtrlCommonToast::OpenUI(GetStr(kTokensText)));
  if (!activities::IsOnlineOrSays()) return;
  // TryStartGuide refuses while the invite page is open, so it is called again when that page has
  // closed.
  UICtrlDragonNestInvite::OpenUI({slotIndex}, [page = engine::Ref(this)] {
    if (page) page->TryStartGuide();
  });
}

void UICtrlDragonNestMain::Fight(int slotIndex) {
  if (!Nest().IsRunning()) return OnClickClose();  // what is left comes by itself
  UICtrlDragonNestWheel::OpenUI(slotIndex, [page = engine::Ref(this), slotIndex] {
    // Done even if this window is gone by now, since the score belongs to the slot's data; only
    // the drawing below needs the page. The slot itself may be missing, hence the test.
    if (DragonSlotInfo* slot = NestData().GetSlotInfo(slotIndex))
      slot->LastFriendScore = slot->GetInviteScore();  // he has seen there how his partner does
    if (!page) return;
    page->RefreshView();
    page->CheckPlayIslandAnim();
  });
}

// First how to find a partner, then where his boss is met. Who has one already needn't be told the first.
void UICtrlDragonNestMain::TryStartGuide() {
  using enum DragonNestMgr::GuideStep;
  constexpr float kAboveBosses = -140;
  // Nothing is queued when the guide can't start now. The end of the opening animation, a change
  // of partners and the closing invite page each try again.
  if (!TakesTaps() || ui::CommonGuideHelper::IsGuiding() || UICtrlDragonNestInvite::UICtrl()) return;
  const bool isAlone = NestData().SlotInfos.IsEmpty();
  if (!isAlone && Nest().IsNeedGuide(GUIDE_STEP_INVITE)) Nest().SetFinishedGuideStep(GUIDE_STEP_INVITE);
  const int step = isAlone ? GUIDE_STEP_INVITE : GUIDE_STEP_ENTER_BOSS;
  if (!Nest().IsNeedGuide(step)) return;
  const UIItemDragonNestInfoContent& first = *uiview->InfoContents[0];
  const ui::GUIButton& button = isAlone ? *first.InviteBtn : *first.BackBtn;
  ui::CommonGuideHelper::StartGuide(
      {.Type = isAlone ? ui::EnGuideType::enDragonNestInvite : ui::EnGuideType::enDragonNestEnterBoss,
       .ResponseArea = engine::RectTransform::Of(button.GetNode()),
       .ContentTxt = isAlone ? GetStr(kInviteText) : "",
       .DialogYPos = kAboveBosses,
       .HasCorner = true,
       .GuideStyle = ui::EnGuideStyle::Arrow,
       .IsShowSkip = true,
       .FullScreenSkip = true,
       .EndAct = [step] { Nest().SetFinishedGuideStep(step); }});
}

}  // namespace events
