/*
 * Makes a name's label from a template and keeps its particles in step with the letters. Each
 * change of text, size or alignment goes through ForEachText, which applies it to both labels and
 * then hides the particles and starts a short countdown. OnFixed counts it down and fits the
 * particles to the text as it measures by then. Create and Recycle are a pair: the name stored by
 * the first is needed by the second to give the asset back.
 */
#include "home/profile/UINickNameStyle.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/base/Format.h"

namespace home {

using assets::AssetManager;

// ---------------------------------------------------------------- particles

void NickNameParticlePerformance::ReadyRefreshParticlePerformance() {
  if (ParticleRootRect) ParticleRootRect->GetNode().SetActive(false);
}

void NickNameParticlePerformance::RefreshParticlePerformance(engine::Vec2 textSize,
                                                             engine::TextAlign alignment) {
  constexpr float kUnit = 100;
  if (!Particle || !ParticleRootRect) return;
  // The same value serves as anchor and pivot, so the box lies against the edge that the text
  // starts from. For Right both are 1, and with position zero the right edges meet.
  const float side = alignment == engine::TextAlign::Left    ? 0
                     : alignment == engine::TextAlign::Right ? 1
                                                             : 0.5f;
  ParticleRootRect->SetAnchors({side, 0.5f});
  ParticleRootRect->SetPivot({side, 0.5f});
  ParticleRootRect->SetSize(textSize);
  ParticleRootRect->SetAnchoredPosition({});
  ParticleRootRect->GetNode().SetActive(true);
  // The area is in units of 100: a text of 300 by 50 gives 3 by 0.5. Clear then removes particles
  // spread over the former area.
  Particle->area = textSize / kUnit;
  Particle->Clear();
  Particle->Play();
}

// ---------------------------------------------------------------- the letters

std::string UINickNameStyle::AssetName(int styleId) {
  return engine::FormatText("StyleNickName{0}", styleId);
}

bool UINickNameStyle::IsNickNameStyleAssetReady(int styleId) {
  const std::string name = AssetName(styleId);
  return AssetManager::IsValidAsset(name) && !AssetManager::IsNeedDownload(name);
}

UINickNameStyle* UINickNameStyle::Create(int styleId, engine::Node* parent) {
  const std::string name = AssetName(styleId);
  engine::Node* node = AssetManager::InstAsset(name, parent);
  auto* style = node ? node->Get<UINickNameStyle>() : nullptr;
  // Kept for Recycle, which does nothing without it.
  if (style) style->AsssetName = name;
  // A template without this component is given back at once, and the caller gets null.
  if (node && !style) AssetManager::DestroyAsset(name, node);
  return style;
}

void UINickNameStyle::Recycle(float) {
  // The name is emptied as it is handed over, so a second call does nothing. The delay is not
  // used.
  if (!AsssetName.empty()) AssetManager::DestroyAsset(std::exchange(AsssetName, {}), &GetNode());
}

template <class Change>
void UINickNameStyle::ForEachText(Change change) {
  // Either label may be absent in a template.
  for (const auto& text : {NameTextPro, MainTextPro}) {
    if (text) change(*text);
  }
  ScheduleParticles();
}

void UINickNameStyle::SetName(const std::string& name) {
  ForEachText([&](ui::SimpleTextMeshPro& text) { text.SetString(name); });
}
void UINickNameStyle::SetFontSize(float size) {
  ForEachText([&](ui::SimpleTextMeshPro& text) {
    // Turned off so that the fixed size holds.
    text.autoSize = false;
    text.fontSize = size;
  });
}
void UINickNameStyle::EnableAutoSize(float minSize, float maxSize) {
  ForEachText([&](ui::SimpleTextMeshPro& text) {
    text.autoSize = true;
    text.minFontSize = minSize;
    text.maxFontSize = maxSize;
    text.fontSize = maxSize;
  });
}
void UINickNameStyle::UpdateTextAlignment(engine::TextAlign alignment) {
  ForEachText([&](ui::SimpleTextMeshPro& text) { text.align = alignment; });
}

engine::Vec2 UINickNameStyle::GetTextPreferredSize(bool isAbsoulute) const {
  const auto* place = engine::RectTransform::Of(GetNode());
  if (!NameTextPro || !place) return {};
  const engine::Vec2 wanted = NameTextPro->PreferredSize(), room = place->Size();
  // Text of 400 by 40 in a place of 300 by 60 gives 300 by 40; at a scale of 0.5 the absolute size
  // is 150 by 20. The x scale is used for both sides, so the node has to be scaled evenly.
  const engine::Vec2 size{std::min(wanted.x, room.x), std::min(wanted.y, room.y)};
  return size * (isAbsoulute ? GetNode().LocalScale().x : 1);
}

void UINickNameStyle::ScheduleParticles() {
  if (!ParticlePerformance) return;
  // Each change starts the count again, so several in a row, as when UIItemName sets up a style,
  // end in one refresh.
  m_refreshParticleDelayCount = REFRESH_PARTICLE_DELAY_COUNT;
  ParticlePerformance->ReadyRefreshParticlePerformance();
}

void UINickNameStyle::OnFixed() {
  // From 2, the first step leaves 1 and returns, and the second reaches 0 and refreshes. After
  // that the test for 0 comes before the decrement, so the count doesn't drop below it.
  if (m_refreshParticleDelayCount == 0 || --m_refreshParticleDelayCount > 0 || !NameTextPro) return;
  ParticlePerformance->RefreshParticlePerformance(GetTextPreferredSize(false), *NameTextPro->align);
}

}  // namespace home
