#pragma once
// Lays out a player's line in rankings and team lists: badge, name, cup, and the team below the name.
#include <vector>

#include "engine/base/Fields.h"
#include "engine/ui/RectTransform.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

// What writes the name in its style; on its own node or below the adapter's.
class INickName {
 public:
  virtual engine::RectTransform* NickNameRoot() = 0;  // null when there is none
  virtual void RefreshAfterResize() = 0;
  virtual void SetSelf() = 0;             // the player's own name, in their style
  virtual void SetSelf(int styleId) = 0;  // in this one, from the left
  virtual void TryRecycleNickNameStyle() = 0;

 protected:
  ~INickName() = default;
};

class GUINamesAdapter : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> m_SelfRectTransform;            // the names' area
  std::vector<engine::Ref<engine::RectTransform>> m_targetChildren;  // as wide as the area
  float m_StartX = 0, m_NamesMaxWidth = 0;                           // of the area without badge and cup
  float m_PrefixWidth = 0, m_SuffixWidth = 0;                        // room for the badge, for the cup
  engine::Ref<SimpleTextMeshPro> m_DySubTitleText;
  float m_TitleOnlyYOffset = 0;  // of the name while there is a second line
  FIELDS(m_SelfRectTransform, m_targetChildren, m_StartX, m_NamesMaxWidth, m_PrefixWidth, m_SuffixWidth,
         m_DySubTitleText, m_TitleOnlyYOffset)

  void SetData(std::string subTitle);  // the second line; none when it is empty
  void LayoutChildren(bool showSubTitle);
  void ResizeChildren(bool isShowPrefix, bool isShowSuffix);
  void ResizeChildren(float x, float width);
  float GetTitleYOffset() const { return m_TitleOnlyYOffset; }
  INickName* NameItem() const { return GetNode().GetInChildren<INickName>(true); }  // null when there is none
  void TryRecycleNickNameStyle();

 private:
  std::optional<engine::Vec2> m_nameStart;  // where the name lies without a second line
};

}  // namespace ui
