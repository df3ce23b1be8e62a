#pragma once
// The bar below home's pages: a tab for each. The chosen one is wider, rises on its highlight and alone has a
// name; while the pages move, all this goes with them.
#include "home/HomePages.h"
#include "home/tabs/TabSigns.h"
#include "ui/core/UIViewBase.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {

struct TabItemMono : ui::PartGroup {
  BUTTONS(MainBtn);
  PARTS(engine::RectTransform, RootRect);  // the picture
  IMAGES(Picture);
  TEXTS(Name, OpenLevel);
  IMAGES(Lock);          // beside the level
  IMAGES(RedPoint_obj);  // something waits there
  TEXTS(RedPoint_txt);
  NODES(HighLight_obj);
  PARTS(ui::CommonActivityClock, Clock);
};

struct TabBar : ui::PartGroup {
  PARTS(engine::RectTransform, SelectBg_rect);
  LIST_OF(TabItemMono, BottomItems);

  void SetWidth(float width);
  void ShowSign(EnTabTag tag, const TabSign& sign);
  void ShowAvailable(EnTabTag tag, bool isAvailable);  // grey: its page isn't there yet
  void ShowOpenLevel(EnTabTag tag, int level);         // from which it will be; 0: nothing is said
  // The pages lie this many from the left end, on their way between two of them.
  void Follow(float position, EnTabTag from, EnTabTag to);

 private:
  void ShowTab(const TabItemMono& tab, float left, float width, float chosen);
  float m_width = 1080;
};

}  // namespace home
