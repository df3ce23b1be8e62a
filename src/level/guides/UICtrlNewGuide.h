#pragma once
// The window of a step that a level explains: all is dark but the cells, the targets or the moves that it is
// about; a hand shows the move. Opened by NewbieGuideManager.
#include "level/guides/NewbieGuideTable.h"
#include "ui/core/UICtrlBase.h"
#include "ui/guides/GuideBackdrop.h"
#include "ui/guides/GuideHand.h"

namespace level {

struct UIViewNewGuide : ui::UIViewBase {
  PARTS(ui::GuideBackdrop, BackPanel_Rect);
  PARTS(ui::GuideHand, MonsterHand_Obj);
  PARTS(engine::RectTransform, TextGroup_rectTrans);
  TEXTS(ContentText);
  NODES(TapAny_obj, FullScreenGuide_obj);
  TEXTS(FullScreenGuideTitle_text, FullScreenGuideDesc_text);
  IMAGES(UnlockedImg);
  BUTTONS(ContinueBtn, SkipBtn_Btn);  // the first is the whole screen
};

class UICtrlNewGuide : public ui::UICtrlBase<UICtrlNewGuide, UIViewNewGuide, ui::Shows<NewbieGuideData>> {
 public:
  void Close() override { Destroy(); }
  static void Finish();  // what it shows has been done

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnNewScreen() override;
  bool AndroidBackPressed() override;
  void ShowText();
  void ShowDirections();
  void ShowCard();
  void PointAt(const engine::Rect& shown);
  engine::Rect PlaceOf(engine::Vec2 cell) const;  // on the page
  std::vector<engine::Rect> ShownPlaces() const;
};

}  // namespace level
