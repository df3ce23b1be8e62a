/*
 * Runs the digging page. TapBlock changes the stored data at once through TryDigBlock, and the
 * DigResult it gets back drives the animations: ShowDig plays the cell, the flight to the gate
 * and, if the stage is done, its end. Several digs can be shown at the same time, so m_flying
 * counts the animals in the air, and m_isChanging holds back taps from a stage's last dig until
 * its end has been shown. Two chamber items take turns, one being left while the other is entered.
 */
#include "events/digging/UICtrlTempleDigging.h"

#include "activities/LastPrize.h"
#include "activities/NoneLeft.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "engine/motion/Tween.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using engine::Ease;
using engine::Node;
using engine::Vec3;

namespace {

constexpr int kMoreTitle = 960707, kNoPickaxeText = 22855, kLastPrizeText = 914510;
constexpr int kFlyAudio = 712, kGateAudio = 710;
constexpr float kRiseTime = 0.25f, kFlyTime = 0.55f;           // of an animal to the gate
constexpr float kBoxAhead = 0.9f;                              // before the gate opens
constexpr float kFireworksTime = 1.6f;                         // before the last prize
constexpr float kWalkTime = 0.9f, kNear = 1.7f, kFar = 0.62f;  // through it: how large the chambers are then

constexpr engine::Color kNight = engine::Color::Hex(0x3A4699);

TempleDiggingManager& Manager() { return TempleDiggingManager::Instance(); }

}  // namespace

void UIItemTempleDiggingChamber::Build(const TempleDiggingMapTableData& stage) {
  GetNode().SetActive(true);  // its parts are there from now on
  // A chamber that was walked through stays at kNear in size until it is built again.
  GetNode().SetLocalScale(1);
  for (auto* wall : Wall->GetNode().AllInChildren<engine::Image>(true))
    wall->sprite = DiggingSprite(stage.Stage, "wall");
  Slab->sprite = DiggingSprite(stage.Stage, "slab");
  Frame->sprite = DiggingSprite(stage.Stage, "gate");
  Ground->sprite = DiggingSprite(stage.Stage, "pit");
  TopPart->AttachSlot(stage);
  ChessBoard->Build(stage.Stage);
}

void UICtrlTempleDigging::RegisterEvent() {
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlTempleDiggingInstruction::OpenUI(); });
}

void UICtrlTempleDigging::OnShow() {
  Manager().ReportShowEvent(Manager().IsSettling() ? "finish" : IsOpenedByTap() ? "pop" : "guide");
  // From now on the red dot needs enough pickaxes, and OnCollected no longer opens the page.
  Kept().currentRoundPopped = true;
  // A page closed in the middle of an animation may have left these two set, which would block
  // taps or keep the gate waiting.
  m_isChanging = false;
  m_flying = 0;
  ShowClock(std::max(0.0, Manager().RemainTime()));
  ShowPickaxes();
  uiview->RewardPart->ShowRewardList(Manager().GetTreasureCfgLst(), Kept().currentStage);
  uiview->FinishedFireworkEffect_obj.SetActive(false);
  NextChamber().GetNode().SetActive(false);
  if (const auto* stage = Manager().GetMapCfgByStage(Kept().currentStage)) Enter(Chamber(), *stage);
}

void UICtrlTempleDigging::Enter(UIItemTempleDiggingChamber& chamber, const TempleDiggingMapTableData& stage) {
  chamber.Build(stage);
  chamber.ChessBoard->OnTap = [this](int x, int y) { TapBlock(x, y); };
}

void UICtrlTempleDigging::OnEnd() { core::EventDispatcher::Notify(event::TempleDiggingRefreshIcon); }

void UICtrlTempleDigging::ShowPickaxes() {
  uiview->PickaxeCount_txt->SetString(std::to_string(Kept().pickaxeNum));
}

// ---------------------------------------------------------------- a dig

void UICtrlTempleDigging::TapBlock(int x, int y) {
  if (m_isChanging || !Manager().IsOpen()) return;
  // While the guide runs only certain cells can be dug; a tap elsewhere brings the guide up again.
  if (!CanClickBlockDuringGuide(x, y)) return TryStartGuide();
  if (Kept().pickaxeNum < 1)
    return TellNoneLeft(*this, Manager(), {.title = kMoreTitle, .text = kNoPickaxeText});
  // Read before the guide is closed and the dig is made, so that it is the step in which the
  // player tapped.
  const int guideStep = Kept().guideStep + 1;
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  DigResult dig = TempleDiggingActivityBoardData::Instance().TryDigBlock(x, y);
  if (!dig.isDug) return;
  CountGuidedDig(guideStep);
  // Set before the animation starts: the data may already hold the next stage's board while the
  // old one is still on the screen, and a tap now would dig in the wrong one.
  m_isChanging = dig.end.type != TempleDiggingFinishAnimationType::None;
  ShowPickaxes();
  // The result is moved into the task, because TapBlock returns long before the animation ends.
  ShowDig(std::move(dig), x, y, Alive()).Start();
}

engine::Task<> UICtrlTempleDigging::ShowDig(DigResult dig, int x, int y, engine::CancelToken shown) {
  const bool isLast = dig.end.type == TempleDiggingFinishAnimationType::Finished;
  // Takes a function instead of the list, so that it sees what is left in given when it is called.
  // ShowStageEnd empties given as it hands the prizes on to be shown.
  const ShownAtHome rest([&dig] { return dig.end.given; }, isLast ? kLastPrizeText : 0);
  co_await Chamber().ChessBoard->PlayDig(x, y, dig.hp, shown);
  if (dig.treasure) co_await Fly(*dig.treasure, shown);
  if (dig.end.type != TempleDiggingFinishAnimationType::None) {
    // Animals from earlier digs may still be on their way, and the gate must not open before their
    // hollows are filled.
    co_await engine::Until([this] { return m_flying == 0; });
    co_await ShowStageEnd(dig.end, shown);
  }
  TryStartGuide();
}

// It rises out of the ground, and flies into its hollow.
engine::Task<> UICtrlTempleDigging::Fly(TreasureFlyData found, engine::CancelToken) {
  const engine::Ref treasure = Chamber().ChessBoard->GetTreasure(found);
  const auto* place = Chamber().TopPart->GetAvailableSlotByConfigID(found.treasureConfigID);
  // Leaves before m_flying is raised, so the count stays even.
  if (!treasure || !place) co_return;
  ++m_flying;
  Node& node = treasure->GetNode();
  Node& hollow = place->GateTreasure_img->GetNode();
  Node& picture = treasure->TreasureImg->GetNode();
  // How much the animal has to shrink or grow to fit the hollow, from their widths in world scale,
  // as they have different parents. A hollow of 90 and a picture of 180, both at scale 1, give
  // 0.5.
  const float size = engine::RectTransform::Of(hollow)->Size().x * hollow.WorldScale().x /
                     (engine::RectTransform::Of(picture)->Size().x * node.WorldScale().x);
  node.SetParent(uiview->FlyCanvas_rect.Get());
  // Read after the change of parent, since a local scale is relative to the parent.
  const Vec3 scale = node.LocalScale();
  app::AudiosManager::Instance().PlayOneShot(kFlyAudio);
  co_await engine::TweenScale(&node, scale * 1.18f, kRiseTime).SetEase(Ease::OutBack);
  const Vec3 start = node.Position(), end = hollow.Position();
  // Bends the path: the middle point is moved sideways by a fifth of the height difference. From
  // (0, 0) to (1, 5) the middle is x = 0.5, moved by -1 to -0.5, at y = 2.5.
  const Vec3 beside{(start.x + end.x) / 2 + (start.x < end.x ? -0.2f : 0.2f) * (end.y - start.y),
                    (start.y + end.y) / 2, end.z};
  // Neither this nor the turn is awaited; they run beside the flight and take the same time.
  engine::TweenScale(&node, scale * size, kFlyTime).SetEase(Ease::InQuad);
  engine::TweenTurn(&picture, 0, kFlyTime);
  const std::vector<Vec3> way{beside, end};
  co_await engine::TweenPathWorld(&node, way, kFlyTime).SetEase(Ease::InSine);
  node.SetActive(false);
  UIItemTempleDiggingTopPart::Fill(*place);
  // Lowered after Fill, so that whoever waits for zero finds the hollow filled.
  --m_flying;
}

// ---------------------------------------------------------------- a chamber is done

engine::Task<> UICtrlTempleDigging::ShowStageEnd(StageEnd& end, engine::CancelToken shown) {
  const bool isLast = end.type == TempleDiggingFinishAnimationType::Finished;
  Chamber().ChessBoard->BreakAll();
  // After the last stage the box gets an empty list, and the prizes stay in given for
  // ShowLastPrize below. Otherwise they are taken out here, so that they are shown once.
  engine::Task<> prizes = uiview->RewardPart->OpenBox(
      end.stage, isLast ? rewards::RewardList() : std::exchange(end.given, {}), shown);
  co_await engine::Seconds(kBoxAhead);
  app::AudiosManager::Instance().PlayOneShot(kGateAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::TempleDiggingGateOpen);
  // OpenDoor returns how long the door takes, and the walk waits for that.
  co_await engine::Seconds(Chamber().TopPart->OpenDoor());
  co_await prizes;
  if (isLast) {
    uiview->RewardPart->MoveTo(end.stage + 1);
    uiview->FinishedFireworkEffect_obj.SetActive(true);
    co_await engine::Seconds(kFireworksTime);
    const auto* stage = Manager().GetMapCfgByStage(end.stage);
    ShowLastPrize(std::exchange(end.given, {}), kLastPrizeText, kNight, stage ? stage->TreasureSkin : "");
  } else {
    co_await GoThroughGate(shown);
  }
  m_isChanging = false;
}

engine::Task<> UICtrlTempleDigging::GoThroughGate(engine::CancelToken) {
  // The data moved on during the dig, so this is the row of the chamber to be entered, not of the
  // one being left.
  const auto* stage = Manager().GetMapCfgByStage(Kept().currentStage);
  if (!stage) co_return;
  Node& left = Chamber().GetNode();
  Node& entered = NextChamber().GetNode();
  Enter(NextChamber(), *stage);
  // The last sibling is drawn on top, so the chamber being left fades away over the new one.
  left.SetAsLastSibling();
  // Has to follow Enter, because Build sets the scale to 1.
  entered.SetLocalScale(kFar);
  engine::TweenScale(&entered, 1, kWalkTime).SetEase(Ease::OutSine);
  engine::TweenScale(&left, kNear, kWalkTime).SetEase(Ease::InSine);
  uiview->RewardPart->MoveTo(stage->Stage);
  co_await engine::TweenFade(&left, 0, kWalkTime).SetEase(Ease::InQuad);
  left.SetActive(false);
  // Takes no time: it makes the hidden chamber opaque again, or it would be invisible on its next
  // turn.
  engine::TweenFade(&left, 1, 0);
  // Swapped last, so that Chamber() means the one just entered from here on.
  m_isSecond = !m_isSecond;
}

}  // namespace events
