#pragma once
// Gives a part of a window another look by one name: an event's tier, a season, a skin. Widgets on its nodes
// say what a theme changes there:
//
//   "HotfixImage": { "urlTemplate": "ui_pass_banner_{0}" },
//   "HotfixText":  { "materialConfigs": [ { "theme": "2", "materialName": "GoldTitle" } ] },
//   "HotfixColor": { "targets": ["Line"], "colorConfigs": [ { "theme": "2", "color": "#8A5A2B" } ] }
//
//   uiview->HotfixController->SetTheme(tier);
#include <string>
#include <vector>

#include "engine/ui/Image.h"

namespace ui {

class SimpleTextMeshPro;

// What they have in common. A theme is a name; a number counts by its digits.
class HotfixWidget : public engine::Component {
 public:
  virtual void SetTheme(const std::string& themeName) = 0;
  void SetTheme(int themeId) { SetTheme(std::to_string(themeId)); }
};

// The game doesn't use this yet.
// Names the look of the letters where HotfixText knows none for a theme.
class HotfixTextAdapter : public engine::Component {
 public:
  MEMBER_FIELDS(defaultMaterialName)
  virtual std::string GetMaterialName(const std::string& /*themeName*/) { return m_defaultMaterialName; }

 private:
  std::string m_defaultMaterialName;
};

// The game doesn't use this yet.
class HotfixText : public HotfixWidget {
 public:
  struct MaterialConfig {
    std::string theme, materialName;
    FIELDS(theme, materialName)
  };
  std::vector<MaterialConfig> materialConfigs;
  engine::Ref<SimpleTextMeshPro> text;  // the one on its node unless named
  FIELDS(materialConfigs, text)

  using HotfixWidget::SetTheme;
  void SetTheme(const std::string& themeName) override;
};

class HotfixImage : public HotfixWidget {
 public:
  std::string urlTemplate;  // a sprite's name with {0} for the theme's
  FIELDS(urlTemplate)

  using HotfixWidget::SetTheme;
  void SetTheme(const std::string& themeName) override;
};

// The game doesn't use this yet.
// Holds a pooled object.
class HotfixPrefab : public HotfixWidget {
 public:
  std::string urlTemplate;  // a template's name with {0} for the theme's
  FIELDS(urlTemplate)
  engine::HandlerList<engine::Node*> onPrefabLoaded;

  using HotfixWidget::SetTheme;
  void SetTheme(const std::string& themeName) override;
  void RecyclePrefab();
  void OnDestroyed() override { RecyclePrefab(); }

 private:
  std::string m_themeName, m_prefabPath;
  engine::Ref<engine::Node> m_prefab;
};

// The game doesn't use this yet.
// The only one whose change is undone, before the next theme.
class HotfixColor : public HotfixWidget {
 public:
  struct ColorConfig {
    std::string theme;
    engine::Color color;
    FIELDS(theme, color)
  };
  std::vector<engine::Ref<engine::Graphic>> targets;
  std::vector<ColorConfig> colorConfigs;
  bool solidColorImages = false;  // pictures become plain boxes: a line that strikes a price out
  FIELDS(targets, colorConfigs, solidColorImages)

  using HotfixWidget::SetTheme;
  void SetTheme(const std::string& themeName) override;
  void ResetTheme();

 private:
  struct OriginalState {
    engine::Ref<engine::Graphic> target;
    engine::Color color;
    engine::Ref<engine::Image> image;  // when it became a box
    engine::ImageType imageType{};
  };
  std::vector<OriginalState> m_originalStates;
};

// Themes all widgets at and below its node.
class HotfixController : public engine::Component {
 public:
  void SetTheme(const std::string& themeName);  // an empty one only restores the colours
  void SetTheme(int themeId) { SetTheme(std::to_string(themeId)); }
  void ResetColors();
};

}  // namespace ui
