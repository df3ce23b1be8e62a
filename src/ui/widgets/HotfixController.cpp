/*
 * Applies a theme name to the widgets below a node. HotfixController first restores the colours,
 * then calls SetTheme on the widgets, with the HotfixColor ones at the end. Each widget either
 * looks the name up in its list of configs or puts it into a template to get the name of a sprite
 * or prefab. An empty name changes nothing in them, except that HotfixColor still goes back to its
 * original state.
 */
#include "ui/widgets/HotfixController.h"

#include <algorithm>

#include "assets/ResourcePool.h"
#include "core/DebugView.h"
#include "core/effects/Mirror.h"
#include "core/GameServices.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {
namespace {

template <class Config>
const Config* FindTheme(const std::vector<Config>& configs, const std::string& themeName) {
  const auto found = std::find_if(configs.begin(), configs.end(),
                                  [&](const Config& config) { return config.theme == themeName; });
  // Points into the vector itself, so it holds only while the configs don't change.
  return found == configs.end() ? nullptr : &*found;
}

std::string Fill(std::string urlTemplate, const std::string& themeName) {
  static constexpr std::string_view kPlace = "{0}";
  // The search goes on behind the inserted name, so a name that contains {0} itself can't make
  // this loop endless. With theme 2, "ui_pass_banner_{0}" becomes "ui_pass_banner_2".
  for (size_t at = 0; (at = urlTemplate.find(kPlace, at)) != std::string::npos; at += themeName.size()) {
    urlTemplate.replace(at, kPlace.size(), themeName);
  }
  return urlTemplate;
}

}  // namespace

void HotfixText::SetTheme(const std::string& themeName) {
  auto* label = text ? text.Get() : GetNode().Get<SimpleTextMeshPro>();
  if (themeName.empty() || !label) return;
  const MaterialConfig* config = FindTheme(materialConfigs, themeName);
  auto* adapter = GetNode().Get<HotfixTextAdapter>();
  // An entry of its own goes before the adapter; with neither, the label keeps the material it
  // has.
  if (config) {
    label->SetMaterial(config->materialName);
  } else if (adapter) {
    label->SetMaterial(adapter->GetMaterialName(themeName));
  }
}

void HotfixImage::SetTheme(const std::string& themeName) {
  auto* image = GetNode().Get<engine::Image>();
  if (themeName.empty() || urlTemplate.empty() || !image) return;
  image->sprite = core::GameServices::Current().LoadSprite(Fill(urlTemplate, themeName));
  // Other types keep the size of their layout. Where there is a Mirror, it sets the size in place
  // of the image.
  if (*image->type != engine::ImageType::Simple) return;
  if (auto* mirror = GetNode().Get<core::Mirror>()) {
    mirror->SetNativeSize();
  } else {
    image->SetNativeSize();
  }
}

void HotfixPrefab::SetTheme(const std::string& themeName) {
  // The same theme again does nothing while its prefab is held; after a failed load m_prefab is
  // null, so the same name tries once more.
  if (themeName.empty() || urlTemplate.empty() || (themeName == m_themeName && m_prefab)) return;
  // Must come before m_prefabPath changes, since the old object goes back to the pool under the
  // path it was taken from.
  RecyclePrefab();
  m_themeName = themeName;
  m_prefabPath = Fill(urlTemplate, themeName);
  m_prefab = assets::ResourceUIPool::Instance().Pop(m_prefabPath, &GetNode());
  if (!m_prefab) {
    core::DebugView::assertSampled("HotFixPrefab SetTheme Error: template " + urlTemplate + ", theme " +
                                   themeName + ", prefab is null");
    return;
  }
  m_prefab->SetLocalScale(1);
  m_prefab->SetLocalPosition({});
  m_prefab->SetActive(true);
  onPrefabLoaded.Notify("onPrefabLoaded", m_prefab.Get());
}

void HotfixPrefab::RecyclePrefab() {
  if (m_prefab) assets::ResourceUIPool::Instance().Push(m_prefabPath, m_prefab.Get());
  m_prefab = nullptr;
}

void HotfixColor::SetTheme(const std::string& themeName) {
  // Without this a second theme would save the first theme's colour as the original. It also means
  // that an unknown theme leaves the original colours.
  ResetTheme();
  const ColorConfig* config = FindTheme(colorConfigs, themeName);
  if (themeName.empty() || !config) return;
  for (const auto& target : targets) {
    if (!target) continue;
    auto* image = solidColorImages ? dynamic_cast<engine::Image*>(target.Get()) : nullptr;
    OriginalState& state = m_originalStates.emplace_back();
    state.target = target;
    state.color = target->color;
    target->color = config->color;
    if (!image) continue;
    state.image = image;
    state.imageType = image->type;
    // The image's own sprite isn't touched, so ResetTheme only has to clear the override and put
    // the type back.
    image->overrideSprite = engine::Sprite::Create(engine::Texture::White());
    image->type = engine::ImageType::Simple;
  }
}

void HotfixColor::ResetTheme() {
  // The list is emptied as it is read, so a second call finds nothing to restore.
  for (const OriginalState& state : std::exchange(m_originalStates, {})) {
    if (state.target) state.target->color = state.color;
    if (!state.image) continue;
    state.image->overrideSprite = nullptr;
    state.image->type = state.imageType;
  }
}

void HotfixController::ResetColors() {
  for (auto* widget : GetNode().AllInChildren<HotfixColor>(true)) widget->ResetTheme();
}

// The colours last: they remember what the others gave.
void HotfixController::SetTheme(const std::string& themeName) {
  // Also needed before the other widgets run: an image that HotfixColor made a box has the type
  // Simple, and HotfixImage would resize it even if its own type is another.
  ResetColors();
  if (themeName.empty()) return;
  auto widgets = GetNode().AllInChildren<HotfixWidget>(true);
  // Stable, so that within the two groups the widgets keep the order in which they were found.
  std::stable_partition(widgets.begin(), widgets.end(),
                        [](const HotfixWidget* widget) { return !dynamic_cast<const HotfixColor*>(widget); });
  for (auto* widget : widgets) {
    engine::Guarded("HotfixController SetTheme " + themeName, [&] { widget->SetTheme(themeName); });
  }
}

}  // namespace ui
