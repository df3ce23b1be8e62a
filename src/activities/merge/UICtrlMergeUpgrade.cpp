#include "activities/merge/UICtrlMergeUpgrade.h"

#include "engine/motion/Tween.h"

namespace activities {

void UICtrlMergeUpgrade::OnShow() {
  uiview->Icon->sprite = m_data.icon;
  uiview->DesText->SetString(m_data.text);
  engine::Node& picture = uiview->Icon->GetNode();
  picture.SetLocalScale(0.3f);
  engine::TweenScale(&picture, 1, 0.45f).SetEase(engine::Ease::OutBack);
}

}  // namespace activities
