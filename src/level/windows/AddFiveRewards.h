#pragma once
// How the offer to go on shows what it gives: moves, and boosters for the board. Side by side in a row, or on
// a card for each way to pay.
#include "engine/ui/RectTransform.h"
#include "level/windows/AddMovesManager.h"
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
  ui::Part<engine::Image> Reward_img{this, "Reward_img"}, Shadow_img{this, "Shadow_img"};
  ui::Part<ui::SimpleTextMeshPro> Count_txt_simple{this, "Count_txt_simple"};
  ui::Part<engine::Animation> EndAnimation{this, "EndAnimation"};

  static AddFiveRewardItem* Open(const AddFiveRewardData& reward, engine::Node* parent);
  void SetAddStep(int moves);
  void PlayStepChange(int moves);  // more of them have arrived

 private:
  void Init(const AddFiveRewardData& reward);
};
using AddFiveRewardItems = std::vector<engine::Ref<AddFiveRewardItem>>;

// All of a deal in a row, the moves first.
struct UIViewAddFiveRewardsGroup : ui::UIViewBase {
  ui::Part<engine::Node> Add_obj{this, "Add_obj"};  // the plus between them
  ui::Parts<engine::RectTransform> Reward_Parents{this, "Reward_Parents", 5};
};
class UICtrlAddFiveRewardsGroup : public ui::UICtrlBase<UIViewAddFiveRewardsGroup> {
 public:
  static UICtrlAddFiveRewardsGroup* OpenUI(engine::Node* parent,
                                           const std::vector<AddFiveRewardData>& rewards);
  AddFiveRewardItem* GetAddFiveRewardItem() const { return m_stepItem.Get(); }  // the moves
  void DestroyImmediately() override;

 private:
  void SetRewards(const std::vector<AddFiveRewardData>& rewards);
  void PlaceSlots(size_t count);
  AddFiveRewardItems m_items;
  engine::Ref<AddFiveRewardItem> m_stepItem;
};

// The moves over the boosters, on one card.
struct UIViewAddFiveRewardsVerticalGroup : ui::UIViewBase {
  ui::Part<engine::Node> Add_obj{this, "Add_obj"};
  ui::Part<engine::Node> StepParent{this, "StepParent"}, BoosterRoot{this, "BoosterRoot"};
};
class UICtrlAddFiveRewardsVerticalGroup : public ui::UICtrlBase<UIViewAddFiveRewardsVerticalGroup> {
 public:
  static constexpr float MIXED_LAYOUT_SCALE = 0.9f;  // when there are both
  static UICtrlAddFiveRewardsVerticalGroup* OpenChildUI(engine::Node* parent,
                                                        const std::vector<AddFiveRewardData>& rewards);
  AddFiveRewardItem* GetAddFiveRewardItem() const { return m_stepItem.Get(); }  // the moves
  void DestroyImmediately() override;

 private:
  void SetRewards(const std::vector<AddFiveRewardData>& rewards);
  engine::Ref<AddFiveRewardItem> m_stepItem;
  AddFiveRewardItems m_boosterItems;
};

}  // namespace level
