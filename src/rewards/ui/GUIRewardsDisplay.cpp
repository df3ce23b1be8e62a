#include "rewards/ui/GUIRewardsDisplay.h"

#include <algorithm>

#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Row.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ItemNumbers.h"

namespace rewards {
namespace {

constexpr const char* kPlusTag = "PlusSign";
constexpr float kPlusWidth = 84, kWidgetPopTime = 0.5f;

// Of a row, with what it belongs to: a box, a wagon.
float ScaleOf(const engine::Node& row) {
  constexpr float kHidden = 0.1f;  // it is on its way
  const float outer = row.Parent() ? row.Parent()->LocalScale().x : 1;
  return row.LocalScale().x * (outer > kHidden ? outer : 1);
}

}  // namespace

void GUIRewardsDisplay::Show(int bundleId) {
  RewardList rewards = RewardManager::Instance().GetRewardBundle(bundleId);
  if (rewards.empty()) {
    core::DebugView::Assert(engine::Format("Reward not found: {}", bundleId));
    return Clear();
  }
  SortRewards(rewards);
  Show(rewards);
}

void GUIRewardsDisplay::Show(const RewardList& rewards) {
  Clear();
  const auto* numbers = GetNode().Get<ItemNumbers>();
  const float scale = std::min(m_config.ItemAdjustScale, m_config.Places / float(rewards.size()));
  const float item = (numbers ? numbers->ItemWidth : 200) * scale;
  const float plus = m_config.ShowPlusTag ? kPlusWidth * scale + m_config.ItemSpacing : 0;
  const float step = engine::Row::Onwards(item + m_config.ItemSpacing + plus);
  float x = -step * float(rewards.size() - 1) / 2;
  for (const RewardData& reward : rewards) {
    if (!m_items.empty() && m_config.ShowPlusTag) {
      if (engine::Node* tag = assets::ResourceUIPool::Instance().Pop(kPlusTag, &GetNode())) {
        tag->SetActive(true);
        tag->SetLocalPosition({x - step / 2, 0, 0});
        tag->SetLocalScale(scale);
        m_plusTags.push_back(tag);
      }
    }
    GUIItemNum* widget = CreateItem(numbers ? numbers->ItemName : "GUIItemNum", &GetNode(), reward);
    m_items.push_back(widget);
    if (!widget) continue;
    widget->GetNode().SetLocalPosition({x, 0, 0});
    widget->GetNode().SetLocalScale(scale);
    KeepReadable(*widget, scale * ScaleOf(GetNode()));
    widget->SetNumVisible(m_config.ShowRewardNum);
    if (!m_config.ShowCardPackTipBtn) widget->HideCardPackTipBtn();
    if (!m_config.RewardEffectName.empty())
      widget->ShowShownEff(m_config.RewardEffectName, m_config.RewardEffectScale);
    if (m_config.DoShowEffect) {
      const float delay = m_config.ShowEffectDelay + m_config.ShowEffectInterval * float(m_items.size() - 1);
      widget->GetNode().SetLocalScale(0);
      engine::TweenScale(&widget->GetNode(), scale, kWidgetPopTime)
          .SetEase(engine::Ease::OutBack)
          .SetDelay(delay);
    }
    x += step;
  }
}

std::vector<engine::Vec3> GUIRewardsDisplay::GetRewardPosList(bool includePack) const {
  std::vector<engine::Vec3> places;
  for (const auto& item : m_items) {
    if (item && (includePack || !item->GetData().IsCardPack())) places.push_back(item->GetNode().Position());
  }
  return places;
}

void GUIRewardsDisplay::Clear() {
  for (const auto& item : m_items) {
    if (item) item->Recycle();
  }
  for (const auto& tag : m_plusTags) {
    if (tag) assets::ResourceUIPool::Instance().Push(kPlusTag, tag.Get());
  }
  m_items.clear();
  m_plusTags.clear();
}

void GUIRewardsDisplay::Recycle(float delay) {
  Clear();
  UIItemBase::Recycle(delay);
}

}  // namespace rewards
