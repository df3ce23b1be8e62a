/*
 * Shows the contents of a deal as items, in a row or on a vertical card. Both groups get the deal
 * as m_data, and OnShow first recycles the items of the previous one and then opens new ones
 * through AddFiveRewardItem::Open. Each group also keeps the first item that stands for moves, so
 * that others can fetch it and call PlayStepChange when the number grows.
 */
#include "level/windows/end/AddFiveRewards.h"

#include "assets/AssetManager.h"
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"

namespace level {
namespace {

using engine::Vec2;

constexpr char kChangedClip[] = "ui_anim_AddNum_end";

bool IsMoves(const AddFiveRewardData& reward) { return reward.rewardId == AddMovesManager::kMovesReward; }

// Of items of the catalogue; empty for those that the board doesn't take.
std::string BoosterIcon(int itemType) {
  // An empty name is the answer for each type outside these four.
  switch (itemType) {
    case 0:
      return "ui_itemnumicon_samecolor";
    case 11:
      return "ui_itemnumicon_line";
    case 12:
      return "ui_itemnumicon_area";
    case 13:
      return "ui_itemnumicon_rocket";
    default:
      return {};
  }
}

// Where the rewards stand, by their number.
struct RowLayout {
  // Parallel to the deal: places[0] and firstScale belong to the first reward, otherScale to all
  // after it.
  std::vector<Vec2> places;
  float firstScale = 1, otherScale = 1;
};
const RowLayout& LayoutOf(size_t count) {
  static const RowLayout kLayouts[] = {
      {{{0, 0}}},
      {{{-202, 4.57f}, {180, 6}}, 0.9f, 1.08f},
      {{{-202, 4.57f}, {329, -2.1f}, {151.6f, -2.1f}}, 0.9f, 0.9f},
      {{{-202, 4.57f}, {292, -66.6f}, {142.8f, -66.6f}, {215, 70}}, 0.9f, 0.8f},
      {{{-202, 4.57f}, {251, -66.6f}, {122, -66.6f}, {183.4f, 58}, {313.7f, 58}}, 0.9f, 0.65f},
  };
  // The count must be at least 1, since 0 would wrap round in the subtraction; the row asks only
  // for deals that aren't empty. Three rewards take kLayouts[2], with its three places.
  return kLayouts[std::min(count, std::size(kLayouts)) - 1];
}

// The list is emptied before the first item is recycled, so the caller's member holds none of them
// by then. Items that failed to open are null and are skipped.
void RecycleAll(AddFiveRewardItems& items) {
  for (const auto& item : std::exchange(items, {})) {
    if (item) item->Recycle();
  }
}

}  // namespace

// ---------------------------------------------------------------- one reward

AddFiveRewardItem* AddFiveRewardItem::Open(const AddFiveRewardData& reward, engine::Node* parent) {
  auto* item = ui::GUIManager::Instance().AddUIItem<AddFiveRewardItem>(
      IsMoves(reward) ? "AddFiveRewardStepItem" : "AddFiveRewardBoosterItem", parent);
  if (item) item->Init(reward);
  return item;
}

void AddFiveRewardItem::Init(const AddFiveRewardData& reward) {
  // Place and scale are set anew, as an item may have been shrunk before, for instance to
  // MIXED_LAYOUT_SCALE on a card.
  GetNode().SetLocalPosition({});
  GetNode().SetLocalScale(1);
  // A number of 0 or less stands for the usual 5 moves.
  if (IsMoves(reward))
    return SetAddStep(reward.rewardNum > 0 ? reward.rewardNum : AddMovesManager::BaseAddSteps);
  const std::string icon = BoosterIcon(reward.rewardId);
  Reward_img->sprite = assets::AssetManager::LoadSprite(icon);
  if (Shadow_img) Shadow_img->sprite = assets::AssetManager::LoadSprite(icon + "_shadow");
  // A single booster goes without its "x1".
  Count_txt_simple.SetActive(reward.rewardNum > 1);
  Count_txt_simple->SetString("x" + std::to_string(reward.rewardNum));
}

void AddFiveRewardItem::SetAddStep(int moves) {
  const auto picture = [](int count) {
    return assets::AssetManager::LoadSprite(AddMovesManager::GetAddStepSprite(count));
  };
  // Not every number need have a picture. Without one for 7 the picture for 5 is shown, while the
  // text still says "+7".
  auto sprite = picture(moves);
  Reward_img->sprite = sprite ? std::move(sprite) : picture(AddMovesManager::BaseAddSteps);
  Count_txt_simple->SetString("+" + std::to_string(moves));
}

// The new number is in place before the animation starts, so the item is right even without one.
void AddFiveRewardItem::PlayStepChange(int moves) {
  SetAddStep(moves);
  if (EndAnimation) EndAnimation->Play(kChangedClip);
}

// ---------------------------------------------------------------- a row

void UICtrlAddFiveRewardsGroup::OnShow() {
  const AddFiveDeal& rewards = m_data;
  RecycleAll(m_items);
  m_stepItem = nullptr;
  // Two rewards with the same id get no plus between them.
  const bool areAlike = rewards.size() == 2 && rewards[0].rewardId == rewards[1].rewardId;
  uiview->Add_obj.SetActive(rewards.size() > 1 && !areAlike);
  // A deal with more rewards than the row has slots shows no items at all, rather than a part of
  // them.
  if (!rewards.empty() && rewards.size() <= uiview->Reward_Parents.size()) {
    PlaceSlots(rewards.size());
    for (size_t i = 0; i < rewards.size(); ++i) {
      m_items.push_back(AddFiveRewardItem::Open(rewards[i], &uiview->Reward_Parents[i]->GetNode()));
      // Only the first reward of moves is remembered; GetAddFiveRewardItem hands it out.
      if (IsMoves(rewards[i]) && !m_stepItem) m_stepItem = m_items.back();
    }
  }
}

// Moves and scales the parents, not the items, whose own place and scale Init resets.
void UICtrlAddFiveRewardsGroup::PlaceSlots(size_t count) {
  const RowLayout& layout = LayoutOf(count);
  for (size_t i = 0; i < count; ++i) {
    engine::RectTransform& slot = *uiview->Reward_Parents[i];
    slot.SetAnchoredPosition(layout.places[i]);
    slot.GetNode().SetLocalScale(i == 0 ? layout.firstScale : layout.otherScale);
  }
}

// ---------------------------------------------------------------- a card

void UICtrlAddFiveRewardsVerticalGroup::OnShow() {
  RecycleAll(m_boosterItems);
  if (m_stepItem) std::exchange(m_stepItem, nullptr)->Recycle();
  for (const AddFiveRewardData& reward : m_data) {
    // The first reward of moves goes to the top. Whatever follows, even a second one of moves,
    // goes to the boosters.
    if (IsMoves(reward) && !m_stepItem) {
      m_stepItem = AddFiveRewardItem::Open(reward, uiview->StepParent.Get());
    } else {
      m_boosterItems.push_back(AddFiveRewardItem::Open(reward, uiview->BoosterRoot.Get()));
    }
  }
  // Decided after the loop, because the scale depends on what the whole deal holds: items shrink
  // to 0.9 only when both kinds share the card.
  const bool hasBoth = m_stepItem && !m_boosterItems.empty();
  uiview->Add_obj.SetActive(hasBoth);
  if (hasBoth) {
    m_stepItem->GetNode().SetLocalScale(MIXED_LAYOUT_SCALE);
    for (const auto& item : m_boosterItems) {
      if (item) item->GetNode().SetLocalScale(MIXED_LAYOUT_SCALE);
    }
  } else if (m_stepItem) {
    // Moves alone are put at the origin of the card.
    uiview->StepParent->SetLocalPosition({});
  }
}

}  // namespace level
