#pragma once
// Shows that something can't be had: all its pictures and texts in one dull colour, or drawn in gray.
//
//   uiview->Buy->SetDim(!canPay);
//
//   "UIDimGroup": { "rootNodes": ["Price"] },
//   "UIGrayGroup": { "images": ["Icon"], "texts": ["Label"],
//                    "spriteSwapImages": [ { "Target": "Face", "GraySprite": "ui_common_button_gray" } ] }
#include <vector>

#include "engine/ui/Image.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

class UIDimGroup : public engine::Component {
 public:
  static constexpr engine::Color DEFAULT_DIM_COLOR = engine::Color::Hex(0xA0A0A0);

  void SetDim(bool isDimmed);
  bool IsDimmed() const { return m_isDimmed; }
  engine::Color DimColor = DEFAULT_DIM_COLOR;
  MEMBER_FIELDS(images, texts, rootNodes)

 private:
  struct Original {
    engine::Ref<engine::Graphic> graphic;
    engine::Color color;
  };
  std::vector<engine::Ref<engine::Image>> m_images;
  std::vector<engine::Ref<SimpleTextMeshPro>> m_texts;
  std::vector<engine::Ref<engine::Node>> m_rootNodes;  // with all pictures and texts below them
  bool m_isDimmed = false;
  std::vector<Original> m_originals;  // while it is dimmed
};

struct SpriteSwapEntry {
  engine::Ref<engine::Image> Target;
  engine::Asset<engine::Sprite> GraySprite;
  FIELDS(Target, GraySprite)
};

class UIGrayGroup : public engine::Component {
 public:
  static constexpr const char* GRAY_TEXT_MATERIAL = "ExEnglish-dy_18";  // a look of letters

  void SetGray(bool isGray);
  bool IsGray() const { return m_isGray; }
  MEMBER_FIELDS(images, spriteSwapImages, texts)

 private:
  std::vector<engine::Ref<engine::Image>> m_images;
  std::vector<SpriteSwapEntry> m_spriteSwapImages;
  std::vector<engine::Ref<SimpleTextMeshPro>> m_texts;
  bool m_isGray = false;
  std::vector<engine::Asset<engine::Sprite>> m_originalSprites;  // while it is gray
  std::vector<engine::Asset<engine::TextLook>> m_originalLooks;
};

}  // namespace ui
