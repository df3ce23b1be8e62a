#pragma once
// One head, frame, badge or name style in the wardrobe.
#include <functional>

#include "engine/loop/Task.h"
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UIItemBase.h"

namespace home {

struct HeadIconChooseTableData;
class UIItemCommonHead;

inline constexpr int SocialPicture = -1;  // the head that the player has at the social service
std::string OwnSocialPicture();           // its address; empty: there is none

class UIItemHeadSettingCell : public ui::UIItemBase {
 public:
  NODES(SelectRoot_tra);  // where the mark of the chosen one goes
  IMAGES(Head_img);
  TEXTS(NameText);  // of a badge
  NODES(FrameRoot);
  PARTS(UIItemName, NameItem);
  NODES(Lock_obj, New_obj);
  PARTS(engine::Animation, Lock_ani);
  BUTTONS(Head_btn);

  const HeadIconChooseTableData* Data = nullptr;
  std::function<void(UIItemHeadSettingCell&)> OnClick;

  static const HeadIconChooseTableData SocialRow;  // of the SocialPicture, which stands in no table
  static UIItemHeadSettingCell* OpenUI(engine::Node* parent, const HeadIconChooseTableData& row);
  int IconId() const;
  bool IsLock() const;
  void Refresh();                    // whether it is locked or new
  void ShowHeadInFrame(int headId);  // frames are shown around the head that they are chosen for
  void ShowName(const std::string& name);
  void Recycle(float delay = 0) override;

 private:
  void Fill(const HeadIconChooseTableData& row);
  void OnTapped();
  bool IsNew() const;
  engine::Task<> ShowSocialPicture(engine::CancelToken wanted);
  engine::Ref<UIItemCommonHead> m_frame;
  engine::CancelSource m_picture;
};

}  // namespace home
