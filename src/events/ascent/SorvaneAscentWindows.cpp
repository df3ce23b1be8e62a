#include "events/ascent/SorvaneAscentWindows.h"

#include <algorithm>

#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "ui/core/UIServices.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;
using engine::On;

namespace {

constexpr int kPromoted = 24615, kHeld = 24616, kDemoted = 24617;
constexpr int kPoints = 915482, kPlace = 915483, kEnd = 915484;

SorvaneAscentActivityManager& Ascent() { return SorvaneAscentActivityManager::Instance(); }

void ShowTier(UISorvaneAscentTier& card, int tier) {
  card.Root()->SetActive(tier <= Ascent().GetDisplayTierCount());
  core::Utils::SetSprite(card.Badge_img, SorvaneAscentActivityManager::TierIcon(tier));
  card.Name_txt->SetString(SorvaneAscentActivityManager::GetTierName(tier));
}

}  // namespace

// ---------------------------------------------------------------- the list

const RankedPlayer* UICtrlSorvaneAscentPlayerCell::PlayerAt(int index) const {
  const bool isThere = m_data.all && index >= 0 && index < int(m_data.all->size());
  return isThere ? &(*m_data.all)[size_t(index)].player : nullptr;
}

void UICtrlSorvaneAscentPlayerCell::OnRefresh() {
  if (!PlayerAt(Index)) return;
  const RankedPlayer& player = *PlayerAt(Index);
  uiview->Row->Show(player, player.rank);
  uiview->Row->OtherGround.SetActive(!player.isSelf);
  uiview->Row->SelfGround.SetActive(player.isSelf);
  uiview->Row->Says_txt->SetString("");
  uiview->Row->Number_txt->SetString(std::to_string(player.score));
  const int prize = Ascent().GetRankRewardId(player.rank);
  uiview->Prize->GetNode().SetActive(prize > 0);
  if (prize == 0) return;
  constexpr const char* kLooks[] = {"gold", "silver", "green"};
  uiview->Prize->Set({.bundleId = prize, .look = player.rank <= 3 ? kLooks[player.rank - 1] : "wood"});
}

void UICtrlSorvaneAscentPlayerCell::RefreshWithOldIndex(int oldIndex) {
  const RankedPlayer *player = PlayerAt(Index), *before = PlayerAt(oldIndex);
  if (player && before) uiview->Row->Show(*player, before->rank);
}

void UICtrlTabLeaderBoard_SorvaneAscent::RegisterEvent() {
  AddEvent(event::OnSorvaneAscentRankRefreshed, On<&UICtrlTabLeaderBoard_SorvaneAscent::Refresh>(this));
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlSorvaneAscentInstruction::OpenUI(); });
}

void UICtrlTabLeaderBoard_SorvaneAscent::OnShow() {
  InitCommonClock(uiview->ClockRootTransform.Get(), Ascent().LogicRemainTime(), "Clock_New_Red");
  const char* from = Ascent().NeedNewGuide() ? "guide" : "icon";
  ShowTiers();
  ShowLines(Ascent().TakeLastShowRank());
  Ascent().Report("SorvaneAscent_Show", {{"page_from", from}});
}

void UICtrlTabLeaderBoard_SorvaneAscent::Refresh() {
  if (View()->GetNode().IsActiveInHierarchy()) ShowLines(0);
}

// The player's own is the largest; those above him are still in the mist.
void UICtrlTabLeaderBoard_SorvaneAscent::ShowTiers() {
  for (int tier = 1; tier <= int(uiview->Tiers.size()); ++tier) {
    UISorvaneAscentTier& card = *uiview->Tiers[size_t(tier) - 1];
    const bool isOwn = tier == Ascent().GetTier();
    ShowTier(card, tier);
    card.Name_txt.SetActive(isOwn);
    card.Badge_img->GetNode().SetLocalScale(isOwn ? 1.0f : 0.62f);
    card.Badge_img->SetColor(tier > Ascent().GetTier() ? engine::Color::Hex(0x9FB2D8)
                                                       : engine::Color::Hex(0xFFFFFF));
  }
}

int UICtrlTabLeaderBoard_SorvaneAscent::IndexOfRank(int rank) const {
  const auto line =
      std::ranges::find_if(m_lines, [rank](const auto& each) { return each.player.rank == rank; });
  return rank < 1 || line == m_lines.end() ? -1 : int(line - m_lines.begin());
}

// Who has climbed since he looked sees himself pass the others.
void UICtrlTabLeaderBoard_SorvaneAscent::ShowLines(int seenRank) {
  using enum SorvaneAscentRankCellType;
  using Rise = ui::GUIRankAnimBehaviour;
  ui::GUIInfiniteScrollView& list = *uiview->List;
  if (list.RankAnim) list.RankAnim->OnHide();
  m_lines = Ascent().BuildDisplayRankList();
  const int own = IndexOfRank(Ascent().GetSelfRank()), count = int(m_lines.size());
  const auto player = [this](engine::Node* root) -> ui::GUIInfiniteScrollView::Cell* {
    return UICtrlSorvaneAscentPlayerCell::OpenChildUI(root, {&m_lines});
  };
  if (std::exchange(m_isBuilt, true)) {
    list.RefreshCount(count);
    list.JumpToIndex(std::max(0, own));
    list.RefreshAllItem();
  } else {
    const auto cell = [player](int kind, engine::Node* root) -> ui::GUIInfiniteScrollView::Cell* {
      if (kind == int(UpLine)) return UICtrlSorvaneAscentUpLine::OpenChildUI(root);
      if (kind == int(DownLine)) return UICtrlSorvaneAscentDownLine::OpenChildUI(root);
      return player(root);
    };
    list.InitWithMulti(count, std::max(0, own), cell, [this](int index) {
      return index >= 0 && index < int(m_lines.size()) ? int(m_lines[size_t(index)].cellType) : 0;
    });
    const auto play = [](std::string_view clip) {
      return [clip](Rise::Cell& row) {
        auto* risen = dynamic_cast<UICtrlSorvaneAscentPlayerCell*>(&row);
        return risen ? risen->Play(clip) : 0;
      };
    };
    if (list.RankAnim) list.RankAnim->Init(play(Rise::UpAnim), play(Rise::DownAnim));
  }
  if (own < 0) return;
  list.EnableBottomCell(own, player);
  list.EnableTopCell(own, player);
  const int before = IndexOfRank(seenRank);
  if (before > own && list.RankAnim && list.RankAnim->PrepareSwitch(before, own)) list.RankAnim->Switch();
}

// ---------------------------------------------------------------- after a won level

void UICtrlBuffBannerSorvaneAscent::OnShow() {
  uiview->ShowPlayers(Ascent().GetRankList());
  uiview->Says_txt->SetString(FormatText(GetStr(kPlace), Ascent().GetSelfRank()));
}

// ---------------------------------------------------------------- its end

void UICtrlSorvaneAscentSettle::OnShow() {
  uiview->ShowPlayers(Ascent().GetRankList(), GetStr(kPoints));
  uiview->Says_txt->SetString(FormatText(GetStr(kEnd), Ascent().GetSelfRank()));
  Ascent().Report("SorvaneAscent_Result_Show", {{"player_tier", std::to_string(Ascent().GetTier())},
                                                {"player_rank", std::to_string(Ascent().GetSelfRank())}});
}

void UICtrlSorvaneAscentSettleTierChange::OnShow() {
  constexpr float kBetween = 330, kWait = 0.5f, kSlide = 0.7f;
  constexpr int kHoldAudio = 902, kMoveAudio = 903, kDownAudio = 904, kUpAudio = 905;
  const auto& [oldTier, newTier, rank] = m_data;
  const auto placeOf = [](int tier) { return engine::Vec2{-kBetween * float(tier - 1), 0}; };
  const auto sizeOf = [](bool isOwn) { return isOwn ? 1.0f : 0.7f; };
  for (int tier = 1; tier <= int(uiview->Tiers.size()); ++tier) {
    UISorvaneAscentTier& card = *uiview->Tiers[size_t(tier) - 1];
    ShowTier(card, tier);
    card.Root()->SetLocalScale(sizeOf(tier == oldTier));
    if (oldTier != newTier)
      engine::TweenScale(card.Root().Get(), sizeOf(tier == newTier), kSlide).SetDelay(kWait);
  }
  engine::Node* way = uiview->Way.Get();
  engine::RectTransform::Of(*way)->SetAnchoredPosition(placeOf(oldTier));
  engine::TweenAnchored(way, placeOf(newTier), kSlide).SetEase(engine::Ease::InOutQuad).SetDelay(kWait);
  engine::Node* card = &uiview->Tiers[size_t(newTier) - 1]->Badge_img->GetNode();
  engine::TweenPunchScale(card, {0.2f, 0.2f, 0}, 0.5f, 4).SetDelay(kWait + kSlide);
  const int arrival = newTier > oldTier ? kUpAudio : newTier < oldTier ? kDownAudio : kHoldAudio;
  if (oldTier != newTier) RegisterTimer(kWait, [] { ui::UIServices::Current().PlaySound(kMoveAudio); });
  RegisterTimer(kWait + kSlide, [arrival] { ui::UIServices::Current().PlaySound(arrival); });
  const int text = newTier > oldTier ? kPromoted : newTier < oldTier ? kDemoted : kHeld;
  uiview->DesText->SetString(
      FormatText(GetStr(text), SorvaneAscentActivityManager::GetTierName(newTier), std::to_string(rank)));
}

}  // namespace events
