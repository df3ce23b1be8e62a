#pragma once
// Each run of a merging event tells another story on the same board: where the bakery stood, an ice cream parlour opens.
// A look has sprites and texts of its own, named after those of the first one. What it lacks it takes from there:
//
//   ui_merge3activity_wall_1, ui_merge3activity_1_baker, ui_icon_merge3
//   ui_merge3activity_wall_2, ui_merge3activity_2_baker, ui_icon_merge3_2      in look 2
//   912401 "Sweet Bakery", 9124012 "Ice Cream Parlour"                         and its texts
//
//   MergeLook::Show(View()->GetNode(), game.GetThemeId());                     // a page whose template shows the first
//
// Which run has which look stands in TimeActivityExtendTable, with the prize of each.
#include <set>
#include <string>

#include "engine/ui/Image.h"

namespace ui {
class SimpleTextMeshPro;
}

namespace activities {

class MergeLook : public engine::Component {
 public:
  static constexpr int kLooks = 3;
  static int OfRun(int loop) { return loop % kLooks; }  // its place among looks and prizes
  static void Show(engine::Node& page, int look);
  static std::string SpriteOf(const std::string& first, int look);  // its name
  static int TextOf(int first, int look);
  // What has to be there: "hotfixmerge3activitycommon", and for look 2 "hotfixmerge3activity2".
  static std::vector<std::string> GroupsOf(std::vector<std::string> common, const std::set<int>& looks);

 private:
  void OnCreated() override;
  struct Picture {
    engine::Ref<engine::Image> image;
    std::shared_ptr<const engine::Sprite> first;
  };
  struct Text {
    engine::Ref<ui::SimpleTextMeshPro> label;
    int first = 0;
  };
  std::vector<Picture> m_pictures;
  std::vector<Text> m_texts;
};

}  // namespace activities
