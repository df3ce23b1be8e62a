#pragma once
// Over a pack of cards among prizes that are looked at: what packs are, and whether they are bigger now (GUIItemNum).
#include "ui/core/UIItemBase.h"

namespace rewards {

class GUIItemNum;

class UIItemPack : public ui::UIItemBase {
 public:
  static void ExplainPack(GUIItemNum& item);  // nothing on others
  void Open() override;
  BUTTONS(InfoBtn);
  NODES(XLTag);

 private:
  void OnCreated() override;
};

}  // namespace rewards
