/*
 * Shows the house, its doors and the tickets, and plays what a tap has done. The manager changes
 * the player's data first and returns a BingoStamp; Play starts ShowStamp, which acts it out step
 * by step with lights, lines, doors and the next house. While it runs, the data are ahead of the
 * picture, so BringNextHouse rebuilds the house only once the old one has left. m_isPlaying keeps
 * a second show from starting, and m_isNextWanted remembers a tap made meanwhile. Guides start
 * from CheckGuide.
 */
#include "events/bingo/UICtrlBingoActivityMain.h"

#include <algorithm>

#include "activities/LastPrize.h"
#include "activities/NoneLeft.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "events/bingo/UICtrlBingoSuccess.h"
#include "player/User.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

using app::PlaySound;
using engine::Ease;
using engine::Node;
using engine::Vec3;
using rewards::PrizeBoxState;

namespace {

enum Audio {
  LightFlies = 443,
  ManyLights = 444,
  HouseDone = 445,
  Line = 447,
  Arrives = 448,
  NextHouse = 449
};
constexpr int kMoreTicketsTitle = 960706, kNoTicketText = 21365, kPlaceText = 21368, kFlipAllText = 21447,
              kAllPrizesText = 915009, kLastPrizeText = 915010;
constexpr int kLooks = 3;  // of houses
constexpr const char* kLastBox = "gold";
constexpr float kDrawnWindow = 124;
constexpr float kLongestRun = 1.1f;  // of a light through all windows
constexpr float kStreetTime = 0.55f, kStreet = 1300;
constexpr float kFireworksTime = 1.6f;  // before the last prize
constexpr engine::Color kDusk = engine::Color::Hex(0x3B3A7A);

BingoActivityManager& Manager() { return BingoActivityManager::Instance(); }

PrizeBoxState LookOf(BingoRewardState door) {
  return door == BingoRewardState::Claimed    ? PrizeBoxState::Open
         : door == BingoRewardState::Unlocked ? PrizeBoxState::Ready
                                              : PrizeBoxState::Shut;
}

}  // namespace

void UICtrlBingoActivityMain::RegisterEvent() {
  AddUIClickEvent(uiview->Help_btn, [this] { OnHelpBtnClick(); });
  AddUIClickEvent(uiview->Place_btn, [this] { OnPlaceBtnClick(); });
  AddUIClickEvent(uiview->PlaceAll_btn, [this] { OnClickFlipAll(); });
  // Once the rules are closed, the guide can go on to the first ticket.
  AddEvent(event::BingoInstructionClosed, ui::On<&UICtrlBingoActivityMain::CheckGuide>(this));
}

void UICtrlBingoActivityMain::OnShow() {
  // ShowTickets below reads it, and a show cut short may have left it set.
  m_isPlaying = false;
  ShowClock(std::max(0.0, Manager().RemainTime()));
  Manager().OnPageSeen(IsOpenedByTap());
  uiview->Fireworks.SetActive(false);
  // BringNextHouse moves the house sideways; cut short, it would leave it off its place.
  uiview->House->GetNode().SetLocalPosition({0, uiview->House->GetNode().LocalPosition().y, 0});
  uiview->FinalReward->Set({.bundleId = Manager().FinalRewardId(), .look = kLastBox});
  ShowProgress(Manager().CurrentRoundBingoProgress());
  BuildHouse();
  ShowTickets();
}

void UICtrlBingoActivityMain::OnEnd() { UICtrlBingoSuccess::CloseUI(); }

void UICtrlBingoActivityMain::BuildHouse() {
  static constexpr const char* kBoxes[] = {"wood", "green", "silver"};
  const std::vector<int>& map = player::User::Instance().BingoActivity_BingoMapData;
  const int house = player::User::Instance().BingoActivity_CurrentRoundResetMapCount;
  m_side = Manager().BingoMapRow();
  // Houses 1, 2, 3, 4 get looks 1, 2, 3, 1; 0 counts as the first.
  uiview->House->sprite = assets::AssetManager::LoadSprite(
      engine::Format("bingo_house_{}", (std::max(1, house) - 1) % kLooks + 1));
  const float cell = engine::RectTransform::Of(uiview->TiledMap->GetNode())->Size().x / float(m_side);
  // Row 0 is on top, and the middle of the map is at 0. With 5 cells of 100, first is -200, and
  // window 7 (row 1, column 2) lands at x 0, y 100.
  const float first = -cell * float(m_side - 1) / 2;
  uiview->TiledMap->CreateCells(int(map.size()), [&](int index, Node& node) {
    node.SetLocalPosition({first + float(index % m_side) * cell, -first - float(index / m_side) * cell, 0});
    node.SetLocalScale(cell / kDrawnWindow);
    node.Get<UIItemBingoTiled>()->Init(BingoMapState(map[size_t(index)]));
  });
  for (int door = 0; door < int(uiview->BonusChests.size()); ++door) {
    const std::vector<int> prizes = Manager().RewardIdsOf(door);
    // Without prizes begin moves by 0, so the range stays empty and valid.
    uiview->BonusChests[size_t(door)]->Set({.bundleId = prizes.empty() ? 0 : prizes.front(),
                                            .alsoInside = {prizes.begin() + !prizes.empty(), prizes.end()},
                                            .look = kBoxes[size_t(door) % std::size(kBoxes)],
                                            .state = LookOf(Manager().DoorState(door)),
                                            .onTaken = [this, door] { OnClaimBoxReward(door); }});
  }
}

void UICtrlBingoActivityMain::ShowTickets() {
  uiview->TicketCount_txt_simple->SetString(
      std::to_string(std::max(0, player::User::Instance().BingoActivity_RemainTicketCount.Get())));
  // While a show plays, the button stays lit and usable, since a tap then hurries the light.
  uiview->Place_btn.SetActive(m_isPlaying || !Manager().IsFinishAllBingo());
  uiview->PlaceLook->SetGray(!m_isPlaying && !Manager().CanPlaceBingo());
  uiview->PlaceAll_btn.SetActive(!m_isPlaying && Manager().NeedShowFlipAll());
}

void UICtrlBingoActivityMain::ShowProgress(int done) {
  const int houses = std::max(1, Manager().MaxRoundBingo());
  const float width = engine::RectTransform::Of(uiview->FinalRewardProgress->GetNode())->Size().x;
  uiview->FinalRewardProgress->CreateCells(houses, [&](int index, Node& node) {
    // Each house stands in the middle of its share: four on a width of 400 lie at -150, -50, 50
    // and 150.
    node.SetLocalPosition({(float(index) + 0.5f) / float(houses) * width - width / 2, 0, 0});
    node.Get<engine::Image>()->sprite =
        assets::AssetManager::LoadSprite(index < done ? "bingo_small_house_lit" : "bingo_small_house");
  });
}

// ---------------------------------------------------------------- tickets

void UICtrlBingoActivityMain::OnPlaceBtnClick() {
  // Nothing is spent now. The tap ends RunLight early, and ShowStamp starts the next ticket if
  // this one has brought no line and no finished house.
  if (m_isPlaying) {
    m_isNextWanted = true;
    return;
  }
  if (Manager().NeedShowSecondGuideStep()) {
    Manager().SetAllGuidePassed();
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  }
  if (Manager().CanPlaceBingo()) {
    Play(Manager().TrySpentBingoTickets());
  } else {
    TellNoneLeft(*this, Manager(), {.title = kMoreTicketsTitle, .text = kNoTicketText});
  }
}

void UICtrlBingoActivityMain::OnClickFlipAll() {
  if (!m_isPlaying && !ui::CommonGuideHelper::IsOn(*uiview)) Play(Manager().OnClickFlipAll());
}

void UICtrlBingoActivityMain::Play(BingoStamp stamp) {
  if (stamp.tiles.empty()) return;
  m_isPlaying = true;
  m_isNextWanted = false;
  ShowTickets();
  ShowStamp(std::move(stamp), Alive()).Start();
}

engine::Task<> UICtrlBingoActivityMain::ShowStamp(BingoStamp stamp, engine::CancelToken shown) {
  // Worked out before the lists are emptied below.
  const bool isPlain = stamp.line.empty() && stamp.prizes.empty() && !stamp.isMapDone;
  // The function reads stamp when it is called, so prizes that have been shown and emptied below
  // drop out of what it returns.
  const ShownAtHome rest(
      [&stamp] { return BingoStamp{.prizes = stamp.prizes, .finalReward = stamp.finalReward}.All(); },
      stamp.finalReward.empty() ? 0 : kLastPrizeText);
  if (stamp.tiles.size() > 1) {
    co_await LightAll(stamp.tiles, stamp.line, shown);
    // Gathered before the clearing, which keeps rest and ShowMapEnd from bringing these prizes a
    // second time.
    rewards::RewardList all = stamp.All();
    stamp.prizes.clear(), stamp.finalReward.clear();  // are among them
    co_await ShowAllPrizes(std::move(all), shown);
  } else {
    co_await RunLight(stamp.tiles.front(), shown);
    if (auto* tile = TileAt(stamp.tiles.front())) {
      rewards::SimpleRewardGroup found;
      for (const auto& reward : stamp.given)
        found.items.push_back({reward, tile->GetNode().Position(), 0.8f});
      if (!found.items.empty()) rewards::SimpleRewardManager::Instance().PlayRewardEff(std::move(found));
    }
    if (!stamp.line.empty()) co_await ShowLine(stamp.line, stamp.door, shown);
    if (!stamp.prizes.empty()) {
      PlaySound(HouseDone);
      app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::BingoRewardBoxOpen);
    }
    // The exchange empties the prize before the wait, so it leaves rest as soon as its box opens.
    for (BingoPrize& prize : stamp.prizes)
      co_await uiview->BonusChests[size_t(prize.door)]->OpenWith(std::exchange(prize.given, {}), shown);
  }
  if (stamp.isMapDone) co_await ShowMapEnd(std::move(stamp.finalReward), shown);
  // Must be cleared before OnPlaceBtnClick, which would otherwise just note another wish. A line
  // or a finished house breaks the chain, and the player has to tap again.
  m_isPlaying = false;
  ShowTickets();
  if (isPlain && m_isNextWanted && Manager().CanPlaceBingo()) OnPlaceBtnClick();
}

// Through all windows that are dark, and once more up to the one that it stays in; straight there for the impatient.
engine::Task<> UICtrlBingoActivityMain::RunLight(int tile, engine::CancelToken) {
  // With windows 2, 5 and 9 dark and 5 the goal, the way is 2, 5, 9, 2, 5. The goal still looks
  // dark on the page, though the data have it lit, so the way ends in it.
  std::vector<int> way;
  for (int index = 0; index < 2 * m_side * m_side; ++index) {
    const int at = index % (m_side * m_side);
    const auto* window = TileAt(at);
    if (window && window->IsDark()) way.push_back(at);
    if (index >= m_side * m_side && at == tile) break;
  }
  // A house of 6 takes 0.02 s off the first bound. The second holds long ways down: 22 windows get
  // at most 0.05 s each.
  const float step = std::min(uiview->SelectEffectTime - 0.01f * float(m_side - 4),
                              kLongestRun / float(std::max<size_t>(1, way.size())));
  PlaySound(LightFlies);
  for (int at : way) {
    if (m_isNextWanted) break;
    if (auto* window = TileAt(at)) window->ShowSelectEffect();
    co_await engine::Seconds(step);
  }
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::BingoTiledFlipOut);
  PlaySound(Arrives);
  if (auto* window = TileAt(tile)) window->FlipToFront();
  co_await engine::Seconds(2 * uiview->PlayBingoLineTime);
}

// From one corner to the other; then its lines shine together.
engine::Task<> UICtrlBingoActivityMain::LightAll(std::vector<int> tiles, std::vector<int> lines,
                                                 engine::CancelToken) {
  PlaySound(ManyLights);
  // Row plus column is the same along a diagonal: in a house of 5, window 7 lies on 3, and the
  // last one, 8, holds window 24. A diagonal with nothing to light costs no pause.
  for (int diagonal = 0; diagonal < 2 * m_side - 1; ++diagonal) {
    const auto isHere = [=, this](int tile) { return tile / m_side + tile % m_side == diagonal; };
    if (std::ranges::none_of(tiles, isHere)) continue;
    for (int tile : tiles) {
      if (auto* window = isHere(tile) ? TileAt(tile) : nullptr) window->FlipToFront();
    }
    co_await engine::Seconds(uiview->ResetMapTime);
  }
  co_await engine::Seconds(2 * uiview->PlayBingoLineTime);
  PlaySound(HouseDone);
  for (int tile : lines) {
    if (auto* window = TileAt(tile)) window->ShowBingoLineEffect();
  }
  // Straight to Open: what lay behind them comes in ShowAllPrizes.
  for (const auto& door : uiview->BonusChests) door->SetState(PrizeBoxState::Open);
  co_await engine::Seconds(4 * uiview->PlayBingoLineTime);
}

// Its windows shine one after the other, and their light opens a door.
engine::Task<> UICtrlBingoActivityMain::ShowLine(std::vector<int> line, int door, engine::CancelToken) {
  PlaySound(Line);
  for (int tile : line) {
    if (auto* window = TileAt(tile)) window->ShowBingoLineEffect();
    co_await engine::Seconds(uiview->PlayBingoLineTime / 2);
  }
  // The third of 4 or 5 windows, the fourth of 6. ShowStamp calls this with a line that isn't
  // empty.
  const auto* middle = TileAt(line[line.size() / 2]);
  if (!middle || door < 0 || door >= int(uiview->BonusChests.size())) co_return;
  rewards::PrizeBox& box = *uiview->BonusChests[size_t(door)];
  // Shared with the callback, which may be called after this task has ended and its locals are
  // gone.
  const auto hasArrived = std::make_shared<bool>(false);
  // If the light can't open, no callback would end the wait, so the box is ready at once.
  if (!UICtrlBingoSuccess::OpenUI({middle->GetNode().Position(), box.GetNode().Position()},
                                  [hasArrived] { *hasArrived = true; }))
    co_return box.SetState(PrizeBoxState::Ready);
  const auto isDone = [hasArrived] { return *hasArrived; };
  co_await engine::Until(isDone);
  box.SetState(PrizeBoxState::Ready);
}

// ---------------------------------------------------------------- doors

void UICtrlBingoActivityMain::OnClaimBoxReward(int door) {
  // The prize is the player's before the box opens. m_isPlaying isn't asked, so a door can be
  // taken during a show, too.
  rewards::RewardList given = Manager().ClaimBox(door);
  if (given.empty()) return;  // it is about to open by itself
  // A door may hold tickets as well.
  ShowTickets();
  uiview->BonusChests[size_t(door)]->OpenWith(std::move(given), Alive()).Start();
}

// Returns when the window reports that the prizes are taken, or at once when it doesn't open. The
// flag is shared for the same reason as in ShowLine.
engine::Task<> UICtrlBingoActivityMain::ShowAllPrizes(rewards::RewardList given, engine::CancelToken) {
  const auto areTaken = std::make_shared<bool>(false);
  const int title = Manager().IsFinishAllBingo() ? kLastPrizeText : kAllPrizesText;
  if (!rewards::UICtrlCommonReward::OpenUI({.RewardDataList = std::move(given), .TitleStrId = title},
                                           [areTaken] { *areTaken = true; }))
    co_return;
  const auto isDone = [areTaken] { return *areTaken; };
  co_await engine::Until(isDone);
}

engine::Task<> UICtrlBingoActivityMain::ShowMapEnd(rewards::RewardList finalReward,
                                                   engine::CancelToken shown) {
  ShowProgress(Manager().CurrentRoundBingoProgress());
  ShowTickets();
  if (!Manager().IsFinishAllBingo()) co_return co_await BringNextHouse(shown);
  // After lighting all at once, finalReward comes in empty, as ShowAllPrizes has had it.
  const ShownAtHome rest([&finalReward] { return finalReward; }, kLastPrizeText);
  uiview->FinalReward->SetState(PrizeBoxState::Open);
  uiview->Fireworks.SetActive(true);
  co_await engine::Seconds(kFireworksTime);
  ShowLastPrize(std::move(finalReward), kLastPrizeText, kDusk, kLastBox);
}

engine::Task<> UICtrlBingoActivityMain::BringNextHouse(engine::CancelToken) {
  Node& house = uiview->House->GetNode();
  // Copied before the move, as the house has to come back to it. BuildHouse reads the data of the
  // next house, so it waits until the old one is out to the left; then the house jumps 2600 to the
  // right and slides in.
  const Vec3 place = house.LocalPosition();
  PlaySound(NextHouse);
  co_await engine::TweenMove(&house, {place.x - kStreet, place.y, 0}, kStreetTime).SetEase(Ease::InSine);
  BuildHouse();
  house.SetLocalPosition({place.x + kStreet, place.y, 0});
  co_await engine::TweenMove(&house, place, kStreetTime).SetEase(Ease::OutBack);
}

// ---------------------------------------------------------------- the first visit

void UICtrlBingoActivityMain::OnHelpBtnClick() {
  if (m_isPlaying) return;
  if (Manager().NeedShowFirstGuideStep()) {
    // The tap is what the guide points to. Closing the rules then brings CheckGuide, which looks
    // for the second step.
    Manager().SetRulesGuideCompleted();
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  }
  UICtrlBingoActivityInstruction::OpenUI();
}

// One step at a time: the rules, then the first ticket, then the tip for lighting all. Without
// enough tickets the second step is passed, since the tap it points to could not light a window.
void UICtrlBingoActivityMain::CheckGuide() {
  const bool isFirst = Manager().NeedShowFirstGuideStep();
  if (ui::CommonGuideHelper::IsGuiding()) return;
  if (!isFirst && !Manager().NeedShowSecondGuideStep()) return ExplainFlipAll();
  if (!isFirst && !Manager().CanPlaceBingo()) return Manager().SetAllGuidePassed();
  ui::OneStepCommonGuideData guide =
      isFirst ? ui::RulesGuide(ui::EnGuideType::enBingoActivityRules, uiview->Help_btn->GetNode(),
                               [] { Manager().SetRulesGuideCompleted(); })
              : ui::OneStepCommonGuideData{
                    .Type = ui::EnGuideType::enBingoActivity,
                    .ResponseArea = &engine::RectTransform::Ensure(uiview->Place_btn->GetNode()),
                    .ContentTxt = config::GameTable::GetStr(kPlaceText)};
  guide.SkipBtnClickAct = [] {
    analytics::Report("Bingo_Guide_Skip",
                      {{"bingo_rank", std::to_string(player::User::Instance().BingoActivity_CurrentLevel)}});
  };
  ui::CommonGuideHelper::StartGuide(std::move(guide));
}

// The first time that there are enough tickets for it.
void UICtrlBingoActivityMain::ExplainFlipAll() {
  if (m_isPlaying || !Manager().NeedShowFlipAll() ||
      !player::User::Instance().BingoActivity_IsPopPlaceAllTips)
    return;
  // True means that the tip is still to come. Cleared before showing, so a second call finds
  // nothing to do.
  player::User::Instance().BingoActivity_IsPopPlaceAllTips = false;
  ui::UICtrlCommonTips::ShowDescriptionTips(kFlipAllText,
                                            &engine::RectTransform::Ensure(uiview->PlaceAll_btn->GetNode()),
                                            ui::EArrowDirection::Down);
}

void UICtrlBingoActivityInstruction::InitCtrl() { analytics::Report("Bingo_Help_Show"); }

void UICtrlBingoActivityInstruction::OnEnd() { core::EventDispatcher::Notify(event::BingoInstructionClosed); }

// The tap is kept with the player, not in the icon; the base class does the rest.
void UICtrlIconBingoActivity::OnClickBtn() {
  player::User::Instance().BingoActivity_ClickedIcon = true;
  UICtrlCollectingIcon::OnClickBtn();
}

}  // namespace events
