#include "activities/merge/MergeFrameReward.h"

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/UICtrlUserProperty.h"
#include "rewards/ui/RewardWindows.h"
#include "social/TeamManager.h"

namespace activities {
namespace {

constexpr int kShownAudio = 612;
constexpr float kToHeadTime = 0.6f, kHeadSize = 0.35f;

// Frames that are hard to get stay on.
void WearFrame(int frameId) {
  social::TeamManager& looks = social::TeamManager::Instance();
  const auto* worn = home::GameTable::HeadIconChooseTableAsset.LookupByIcon(looks.GetFrameId());
  if (!worn || worn->Type != home::HeadIconType::restrictedFrame) looks.SetHead(looks.GetHeadId(), frameId);
}

}  // namespace

void UICtrlMergeFrameReward::RegisterEvent() {
  AddUIClickEvent(uiview->EquipBtn, [this] { Wear(); });
}

void UICtrlMergeFrameReward::OnShow() {
  m_isFlying = false;
  uiview->BgImg->color = m_data.bgColor;
  uiview->ItemName.SetActive(m_data.nameStyleId > 0);
  if (m_data.nameStyleId > 0) {
    uiview->ItemName->SetStyleId(m_data.nameStyleId).SetAlignment(engine::TextAlign::Center).SetSelfName();
  } else {
    if (m_data.frameId > 0) WearFrame(m_data.frameId);
    if (auto* head = home::UIItemCommonHead::OpenUI(uiview->HeadRoot.Get())) {
      head->SetUseSelf();
      if (m_data.frameId > 0) head->SetFrameIcon(m_data.frameId, false);
      if (m_data.badgeId > 0) head->SetAvatarBadgeIcon(m_data.badgeId);
    }
  }
  app::AudiosManager::Instance().PlayOneShot(kShownAudio);
}

void UICtrlMergeFrameReward::Wear() {
  if (std::exchange(m_isFlying, true)) return;
  const auto* bar = home::UICtrlUserProperty::UICtrl();
  const engine::Node* target = bar && bar->IsActive() && bar->View() ? bar->View()->HeadRoot.Get() : nullptr;
  if (!target) return Destroy();  // there is nothing to fly to
  engine::Node* look = uiview->Look.Get();
  engine::TweenScale(look, kHeadSize, kToHeadTime).SetEase(engine::Ease::InOutQuad);
  engine::TweenMoveWorld(look, target->Position(), kToHeadTime)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([page = engine::Ref(this)] {
        if (page) page->Destroy();
      });
}

void ShowFrameAndPrize(rewards::RewardList prize, int title, engine::Color color,
                       std::function<void()> then) {
  int frame = 0, nameStyle = 0;
  rewards::RewardList others;
  for (const rewards::RewardData& reward : prize) {
    if (reward.GetItemType() == rewards::ItemType::HeadFrame) {
      frame = reward.GetBoostData()->IconId;
    } else if (reward.GetItemType() == rewards::ItemType::NameStyle) {
      nameStyle = reward.GetBoostData()->IconId;
    } else {
      others.push_back(reward);
    }
  }
  const auto showLook = [frame, nameStyle, color, then = std::move(then)] {
    const MergeFrameRewardData look{
        .frameId = nameStyle > 0 ? 0 : frame, .nameStyleId = nameStyle, .bgColor = color};
    if (frame + nameStyle < 1 || !UICtrlMergeFrameReward::OpenUI(look, then)) then();
  };
  if (others.empty()) return showLook();
  const auto* box = rewards::UICtrlCommonBoxReward::OpenUI(
      {.RewardDataList = std::move(others), .TitleStrId = title, .BoxTaps = 0, .BgColor = color}, showLook);
  if (!box) showLook();
}

}  // namespace activities
