#pragma once
// The small screen of levels that belong to a story: moves left, what is to be collected, and the way back. A
// story's own window derives from it.
#include <string>
#include <vector>

#include "engine/motion/Animation.h"
#include "level/windows/screen/UICtrlTarget.h"

namespace level {

struct UIViewGameLite : ui::UIViewBase {
  TEXTS(limit_simple);  // moves left
  NODES(LimitRoot_trans);
  TEXTS(targetNum);  // "3/12"
  NODES(target_Parent);
  LIST_OF(engine::Node, TopTargetParents);  // a place for each target; else the one above
  BUTTONS(BackButton);
  PARTS(engine::Animation, HidePanel_ani);
  NODES(BlackBackGround);
};

class UICtrlGameLite : public ui::UICtrlBase<UICtrlGameLite, UIViewGameLite> {
 public:
  // Where pieces of this kind fly; false when the screen isn't there or doesn't collect them.
  static bool TryGetCurrentTargetPos(int collectId, engine::Vec3& position);

  void SetUp();  // for the board that stands
  void Hide();   // with the board, while something else is seen; pieces still fly to where the targets were
  static bool IsBoardStable();

  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void Tick() override;
  void Close() override;
  void OnEnd() override;

 protected:
  virtual void OnBackButtonClicked() {}
  virtual void OnTargetNumDisplayCompleted() {}

 private:
  engine::Node* ParentOf(size_t target) const;
  engine::Vec3 FlyPosition(size_t target) const;
  void RequestTargetPos();
  void ShowTargetNum();
  void ShowBoard(bool shown);
  void OnClickBack();
  void OnGameLimitChanged();
  void OnTargetCountChange(int type, int amount, bool showEffect);

  UICtrlTarget::List m_curTimeTargetsCtrls;
  bool isHiding = false;
  std::vector<engine::Vec3> m_visibleParentPositions;  // of each target, as long as the screen is hidden
};

}  // namespace level
