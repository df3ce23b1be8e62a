/*
 * Shows the train page, the list of marks on the jar and the icon at home, all from what
 * EverlastingTreasureManager holds. The page keeps its own m_shownStage and m_shownLollies, which
 * may lag behind the player's. A tap goes to the manager first, then PullUp walks the shown stage
 * after the real one, wagon by wagon, and FillJar does the same for the lollies. OnShow has to
 * come first, since it notes the places of the cards and sets both shown values. While
 * m_isPullingUp is set, taps, new prices and a second PullUp are turned away.
 */
#include "events/gifttrain/EverlastingTreasureWindows.h"

#include <algorithm>

#include "activities/festivals/FestivalSkinManager.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/RewardManager.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using config::GameTable::EverlastingTreasureRewardTableAsset;
using engine::Seconds;

constexpr int kFreeText = 20449, kNotYetText = 20741, kAllMarksText = 20791;
constexpr int kPullUpAudio = 187, kLollyAudio = 221, kEmptiedAudio = 222;

static EverlastingTreasureManager& Train() { return EverlastingTreasureManager::Instance(); }
static std::string SkinName() {
  using enum activities::FestivalSkinFeatureId;
  return activities::FestivalSkinManager::Instance().GetSkinName(EverlastingTreasure);
}

// ---------------------------------------------------------------- a wagon

void UICtrlEverlastingTreasureCard::RefreshUI(const EverlastingTreasureTableData& wagon, bool isFirst) {
  constexpr float kScales[] = {0.78f, 0.58f, 0.46f};  // of one gift, of two, of three
  m_rewardId = wagon.RewardID3;
  const auto gifts = rewards::RewardManager::Instance().GetRewardBundle(m_rewardId);
  // Three gifts give index 2 and 0.46, and so do five. The size becomes an int before 1 is taken
  // off, so an empty bundle gives -1, which is clamped to 0, and not a huge unsigned number.
  const float scale = kScales[std::clamp(int(gifts.size()) - 1, 0, 2)];
  // PullUp hides the gifts of the first card, and the same card then stands for the next wagon, so
  // they must be turned on again here.
  Rewards.SetActive(true);
  Rewards->Config({.ItemSpacing = 0, .ItemAdjustScale = scale, .ShowPlusTag = false}).Show(gifts);
  const shop::Ware ware = wagon.IsPurchase ? shop::ShopManager::Instance().LookUpById(wagon.ShopID) : nullptr;
  const std::string price =
      ware ? shop::ShopManager::GetGoodsCurPriceStr(*ware) : config::GameTable::GetStr(kFreeText);
  // Both texts get the price, as only one of the two buttons is seen: PriceBtn_obj on the first
  // wagon, NormalBG_obj on those behind it.
  Btn_txt_simple->SetString(price);
  Wait_txt_simple->SetString(price);
  PriceBtn_obj.SetActive(isFirst);
  NormalBG_obj.SetActive(!isFirst);
  Corner_obj.SetActive(wagon.LollyScore3 > 0);
  Corner_txt->SetString(std::to_string(wagon.LollyScore3));
}

void UICtrlEverlastingTreasureCard::PlayRewardEff() {
  rewards::SimpleRewardGroup group;
  const auto gifts = rewards::RewardManager::Instance().GetRewardBundle(m_rewardId);
  const std::vector<engine::Vec3> places = Rewards->GetRewardPosList(true);
  // Gifts and places are paired by index, and a gift without a place on the card is left out.
  for (size_t i = 0; i < std::min(gifts.size(), places.size()); ++i)
    group.items.push_back({gifts[i], places[i]});
  if (!group.items.empty()) rewards::SimpleRewardManager::Instance().PlayRewardEff(std::move(group));
}

void UICtrlEverlastingTreasureCard::PlayLocked() {
  engine::KillTweens(Lock_obj.Get(), true);  // it begins upright
  engine::TweenPunchTurn(Lock_obj.Get(), {0, 0, 24}, 0.4f, 6);
}

// ---------------------------------------------------------------- the train

void UICtrlEverlastingTreasureNew::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddUIClickEvent(uiview->ProgressBtn, [] { UICtrlEverlastingTreasureReward::OpenUI(); });
  for (int i = 0; i < int(uiview->Cards.size()); ++i) {
    // Either button leads to OnTap, since RefreshUI decides anew which of them a card shows. The
    // index stays right after a pull, because ShowWagons puts each card back to its own place.
    AddUIClickEvent(uiview->Cards[i]->PriceBtn_obj, [this, i] { OnTap(i); });
    AddUIClickEvent(uiview->Cards[i]->NormalBG_obj, [this, i] { OnTap(i); });
  }
}

void UICtrlEverlastingTreasureNew::OnShow() {
  OfferPage::OnShow();
  m_shownAt = engine::Time::Real();
  // PullUp clears this only at its end. Were it still set from an earlier showing, the page would
  // take no taps.
  m_isPullingUp = false;
  // The places are read once, before a pull has moved a card. Read again later, they could be
  // those of a card halfway along.
  if (m_places.empty()) {
    for (const auto& card : uiview->Cards)
      m_places.push_back(engine::RectTransform::Ensure(card->GetNode()).GetAnchoredPosition());
  }
  uiview->HotfixController->SetTheme(SkinName());
  m_shownStage = Train().Stage();
  m_shownLollies = Train().GetAlreadyHaveLollyScore();
  ShowWagons();
  ShowProgress(m_shownLollies);
}

// Cards don't change their order; their contents do. With wagon 4 in front, card 0 shows 4 and
// card 1 shows 5. After a pull card 0 is back in front and shows 5, just where card 1 had arrived,
// so no jump is seen.
void UICtrlEverlastingTreasureNew::ShowWagons() {
  const int last = int(uiview->Cards.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    const EverlastingTreasureTableData* wagon = EverlastingTreasureManager::Wagon(m_shownStage + i);
    engine::Node& node = uiview->Cards[i]->GetNode();
    engine::KillTweens(&node);  // after a long frame it may still be on its way
    node.SetActive(wagon != nullptr);
    engine::RectTransform::Ensure(node).SetAnchoredPosition(m_places[i]);
    // The last card waits at size 0, and PullUp lets it grow while it moves up.
    node.SetLocalScale(i == last ? 0 : 1);
    if (wagon) uiview->Cards[i]->RefreshUI(*wagon, i == 0);
  }
}

void UICtrlEverlastingTreasureNew::OnPricesKnown() {
  // In the middle of a pull this would put the cards back and show the emptied gifts again.
  // Nothing is lost, as each pull ends with ShowWagons.
  if (!m_isPullingUp) ShowWagons();
}

void UICtrlEverlastingTreasureNew::OnTap(int place) {
  if (m_isPullingUp) return;
  if (place == 0) {
    const EverlastingTreasureTableData* wagon = EverlastingTreasureManager::Wagon(m_shownStage);
    // A wagon that is sold can't be tapped until its price counts as read; a free one doesn't
    // wait.
    if (wagon && wagon->IsPurchase && !m_price.IsRead()) return;
    Train().OnDealPurchase(m_shownStage, float(engine::Time::Real() - m_shownAt));
    // This is right even if nothing came of the tap: the stage hasn't moved then, and the loop in
    // PullUp has no rounds.
    return OnSold();
  }
  uiview->Cards[place]->PlayLocked();
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kNotYetText));
}

void UICtrlEverlastingTreasureNew::OnSold() {
  // A call during a pull may be dropped, since the running loop asks for the stage again in each
  // round. It doesn't wait between its last look and clearing the flag, so no wagon is missed.
  if (!m_isPullingUp) PullUp(Alive()).Start();
}

// What is seen follows what the player has already.
engine::Task<> UICtrlEverlastingTreasureNew::PullUp(engine::CancelToken owner) {
  constexpr float kEmptied = 0.45f, kPull = 0.55f;
  m_isPullingUp = true;
  // If the page shows 3 and the player is at 6, there are three rounds, for wagons 3, 4 and 5.
  while (m_shownStage < Train().Stage()) {
    const EverlastingTreasureTableData* wagon = EverlastingTreasureManager::Wagon(m_shownStage);
    auto& first = *uiview->Cards[0];
    if (wagon && !wagon->IsPurchase) first.PlayRewardEff();  // the shop shows what was bought
    app::AudiosManager::Instance().PlayOneShot(kEmptiedAudio);
    first.Rewards.SetActive(false);
    first.PriceBtn_obj.SetActive(false);
    first.Corner_obj.SetActive(false);
    co_await Seconds(kEmptied);
    if (wagon && wagon->LollyScore3 > 0) co_await FillJar(wagon->LollyScore3, owner);
    app::AudiosManager::Instance().PlayOneShot(kPullUpAudio);
    engine::TweenPunchMove(uiview->Engine.Get(), {-26, 0, 0}, kPull, 3);
    // It is gone after 0.33 of the 0.55 seconds, before the next card arrives in its place.
    engine::TweenScale(&first.GetNode(), 0, kPull * 0.6f).SetEase(engine::Ease::InBack);
    for (size_t i = 1; i < uiview->Cards.size(); ++i) {
      engine::Node* node = &uiview->Cards[i]->GetNode();
      engine::TweenAnchored(node, m_places[i - 1], kPull).SetEase(engine::Ease::InOutSine);
      engine::TweenScale(node, 1, kPull);
    }
    // A little longer than the tweens, so that they can end before ShowWagons sets the cards back.
    co_await Seconds(kPull + 0.02f);
    ++m_shownStage;
    ShowWagons();
  }
  m_isPullingUp = false;
  m_price.Comes();
  if (Train().IsAlreadyGetAllReward()) Destroy();
}

// ---------------------------------------------------------------- its jar

engine::Task<> UICtrlEverlastingTreasureNew::FillJar(int lollies, engine::CancelToken owner) {
  app::AudiosManager::Instance().PlayOneShot(kLollyAudio);
  // With marks of 5 and 10 lollies, 3 shown and 4 to add, the first step is 2: the bar reaches
  // 5/5, the box opens and the bar starts again at 0/10. The second step is the other 2, which
  // ends at 2/10 without a mark.
  for (int after = m_shownLollies + lollies; m_shownLollies < after;) {
    const LollyProgress progress = EverlastingTreasureManager::GetProgressShow(m_shownLollies);
    if (EverlastingTreasureManager::IsAlreadyGetAllScore(m_shownLollies)) break;
    // It never goes past the next mark. The score must be below what is needed, or the step would
    // be 0 and the loop would stand still.
    const int step = std::min(after - m_shownLollies, progress.needed - progress.score);
    const bool isReached = progress.score + step == progress.needed;
    m_shownLollies += step;
    uiview->ProgressText->SetString(engine::Format("{}/{}", progress.score + step, progress.needed));
    co_await uiview->ProgressBar->SetValueByTweenAsync(float(progress.score + step), false);
    if (!isReached) break;
    co_await uiview->Mark->OpenWith(rewards::RewardManager::Instance().GetRewardBundle(progress.rewardId),
                                    owner);
    ShowProgress(m_shownLollies);
  }
}

void UICtrlEverlastingTreasureNew::ShowProgress(int lollies) {
  const LollyProgress progress = EverlastingTreasureManager::GetProgressShow(lollies);
  const bool isFull = EverlastingTreasureManager::IsAlreadyGetAllScore(lollies);
  // At least 1, so that the bar has a range even if nothing is needed.
  uiview->ProgressBar->SetValueRange({0, float(std::max(1, progress.needed))});
  uiview->ProgressBar->SetValue(float(isFull ? progress.needed : progress.score), false);
  uiview->ProgressText->SetString(isFull ? config::GameTable::GetStr(kAllMarksText)
                                         : engine::Format("{}/{}", progress.score, progress.needed));
  uiview->Mark->Set({.bundleId = progress.rewardId,
                     .look = EverlastingTreasureManager::BoxLook(progress.rewardId),
                     .state = isFull ? rewards::PrizeBoxState::Open : rewards::PrizeBoxState::Shut});
}

void UICtrlEverlastingRewardItem::ShowContent(int index, int now) {
  const EverlastingTreasureRewardTableData& mark = EverlastingTreasureRewardTableAsset.Rows()[index];
  // With now at 2, rows 0 and 1 are reached, row 2 is lit as the next one, and later rows are
  // neither.
  const bool isReached = index < now;
  LevelTxt_simple->SetString(std::to_string(index + 1));
  ScoreTxt->SetString(std::to_string(mark.Score));
  Gift->Set({.bundleId = mark.RewardID, .look = EverlastingTreasureManager::BoxLook(mark.RewardID)});
  EffectObj.SetActive(index == now);
  GetMarkObj.SetActive(isReached);
}

void UICtrlEverlastingTreasureReward::OnShow() {
  const int count = int(EverlastingTreasureRewardTableAsset.Rows().size());
  const int lollies = Train().GetAlreadyHaveLollyScore();
  const bool isFull = EverlastingTreasureManager::IsAlreadyGetAllScore(lollies);
  // Once the jar is full, GetProgressShow still gives the last mark. The count lies past every
  // row, so all are reached and none is lit.
  const int now = isFull ? count : EverlastingTreasureManager::GetProgressShow(lollies).index;
  uiview->Marks->CreateCells(count, [&](int i, engine::Node& cell) {
    // The rows are turned round: of 10 marks, cell 0 shows row 9 and the last cell row 0.
    cell.Get<UICtrlEverlastingRewardItem>()->ShowContent(count - 1 - i, now);
  });
}

// ---------------------------------------------------------------- at home

void UICtrlIconEverlastingTreasure::Refresh() {
  const EverlastingTreasureTableData* next = EverlastingTreasureManager::Wagon(Train().Stage());
  uiview->NetWordTag_obj.SetActive(next && next->IsPurchase);
  const std::string skin = SkinName();
  // The exchange stores the new name and gives back the old one, so the theme is set only when the
  // name has changed.
  if (skin != std::exchange(m_skin, skin)) uiview->HotfixController->SetTheme(skin);
}

}  // namespace events
