#pragma once
// A player's name in the style that he has chosen, wherever names are shown. "UIItemName" in templates.
//
//   uiview->Name->SetStyleId(row.name_style_id).SetName(row.user_name);
//   uiview->OwnName->SetSelf();                                             // and follows its changes
#include <string>

#include "home/profile/UINickNameStyle.h"
#include "ui/widgets/text/GUINamesAdapter.h"

namespace home {

class UIItemName : public engine::Component, public ui::INickName {
 public:
  bool enableFitContentWidth = false, enableFitContentHeight = false;  // its place follows the text
  bool enableAutoSize = true;                                          // between these two:
  float autoSizeMinSize = 30, autoSizeMaxSize = 50;
  float maxContentSize = 0;                               // of a width that follows the text; 0: any
  engine::Ref<engine::RectTransform> customNickNameRoot;  // its place; its own node when none is named
  engine::TextAlign alignment = engine::TextAlign::Left;
  bool isOnLight = false;  // the usual style has no edge there; those that were won keep theirs
  FIELDS(enableFitContentWidth, enableFitContentHeight, enableAutoSize, autoSizeMinSize, autoSizeMaxSize,
         maxContentSize, customNickNameRoot, alignment, isOnLight)

  UIItemName& SetStyleId(int styleId);  // the usual one in place of one that isn't there
  UIItemName& SetAlignment(engine::TextAlign to);
  UIItemName& SetName(std::string name);
  UIItemName& SetSelfName();  // as it is now: in styles to choose from

  // --- INickName ---
  engine::RectTransform* NickNameRoot() override;
  void RefreshAfterResize() override {}  // what is written fills its place
  void SetSelf() override;
  void SetSelf(int styleId) override;
  void TryRecycleNickNameStyle() override;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { TryRecycleNickNameStyle(); }

  // --- the game doesn't call these yet ---
  UIItemName& SetFontSize(float size);
  UIItemName& SetFontAutoSize(float minSize, float maxSize);
  int GetStyleId() const { return m_styleId; }
  bool IsSetStyleId() const { return bool(m_style); }

 private:
  engine::TextAlign ShownAlignment() const;
  void ApplyFontSize();
  void FitContent();
  void OnAvatarDecorationResourceReady(const std::string& groupName);
  void OnOwnChanged();

  std::string m_name;
  engine::Ref<UINickNameStyle> m_style;
  int m_styleId = 0, m_requestedStyleId = 0;
  bool m_isSelf = false;  // until it shows somebody else
};

}  // namespace home
