#pragma once
// How the offer to go on shows what it gives: moves, and boosters for the board. Side by side in a row, or on
// a card for each way to pay.
#include "engine/ui/RectTransform.h"
#include "level/windows/end/AddMovesManager.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace engine {
class Animation;
class Image;
}  // namespace engine

namespace level {

// One thing that the offer gives.
class AddFiveRewardItem : public ui::UIItemBase {
 public:
  IMAGES(Reward_img, Shadow_img);
  TEXTS(Count_txt_simple);
  PARTS(engine::Animation, EndAnimation);

  static AddFiveRewardItem* Open(const AddFiveRewardData& reward, engine::Node* parent);
  void SetAddStep(int moves);
  void PlayStepChange(int moves);  // more of them have arrived

 private:
  void Init(const AddFiveRewardData& reward);
};
using AddFiveRewardItems = std::vector<engine::Ref<AddFiveRewardItem>>;
using AddFiveDeal = std::vector<AddFiveRewardData>;

// All of a deal in a row, the moves first.
struct UIViewAddFiveRewardsGroup : ui::UIViewBase {
  NODES(Add_obj);  // the plus between them
  LIST_OF(engine::RectTransform, Reward_Parents);
};
class UICtrlAddFiveRewardsGroup
    : public ui::UICtrlBase<UICtrlAddFiveRewardsGroup, UIViewAddFiveRewardsGroup, ui::Shows<AddFiveDeal>> {
 public:
  AddFiveRewardItem* GetAddFiveRewardItem() const { return m_stepItem.Get(); }  // the moves

 private:
  void OnShow() override;
  void PlaceSlots(size_t count);
  AddFiveRewardItems m_items;
  engine::Ref<AddFiveRewardItem> m_stepItem;
};

// The moves over the boosters, on one card.
struct UIViewAddFiveRewardsVerticalGroup : ui::UIViewBase {
  NODES(Add_obj, StepParent, BoosterRoot);
};
class UICtrlAddFiveRewardsVerticalGroup
    : public ui::UICtrlBase<UICtrlAddFiveRewardsVerticalGroup, UIViewAddFiveRewardsVerticalGroup,
                            ui::Shows<AddFiveDeal>> {
 public:
  static constexpr float MIXED_LAYOUT_SCALE = 0.9f;                             // when there are both
  AddFiveRewardItem* GetAddFiveRewardItem() const { return m_stepItem.Get(); }  // the moves

 private:
  void OnShow() override;
  engine::Ref<AddFiveRewardItem> m_stepItem;
  AddFiveRewardItems m_boosterItems;
};

}  // namespace level
