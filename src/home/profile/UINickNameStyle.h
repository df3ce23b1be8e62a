#pragma once
// How a name is written: a template, "StyleNickName" and its id, with a label in a look of its own and, where
// it has some, particles that fit themselves to the letters.
#include <string>

#include "assets/ResourcePool.h"
#include "engine/particles/ParticleSystem.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace home {

// Particles over the letters of a name.
class NickNameParticlePerformance : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> Particle;
  engine::Ref<engine::RectTransform> ParticleRootRect;  // holds them
  FIELDS(Particle, ParticleRootRect)

  void ReadyRefreshParticlePerformance();  // hidden until the letters have found their place
  void RefreshParticlePerformance(engine::Vec2 textSize, engine::TextAlign alignment);
};

class UINickNameStyle : public assets::AssetBehaviour {
 public:
  engine::Ref<ui::SimpleTextMeshPro> NameTextPro;
  engine::Ref<ui::SimpleTextMeshPro> MainTextPro;  // the same letters once more, over the others
  engine::Ref<NickNameParticlePerformance> ParticlePerformance;
  FIELDS(NameTextPro, MainTextPro, ParticlePerformance)

  static std::string AssetName(int styleId);
  static bool IsNickNameStyleAssetReady(int styleId);
  static UINickNameStyle* Create(int styleId, engine::Node* parent);  // null when there is none

  void SetName(const std::string& name);
  void SetFontSize(float size);
  void EnableAutoSize(float minSize, float maxSize);
  void UpdateTextAlignment(engine::TextAlign alignment);
  // No larger than its place; true: as it is scaled.
  engine::Vec2 GetTextPreferredSize(bool isAbsoulute) const;
  void Recycle(float delay = 0) override;

  void OnEnabled() override { ScheduleParticles(); }
  void OnFixed() override;

 private:
  static constexpr int REFRESH_PARTICLE_DELAY_COUNT = 2;  // steps
  template <class Change>
  void ForEachText(Change change);
  void ScheduleParticles();
  int m_refreshParticleDelayCount = 0;  // steps until they are shown; 0: they are
};

}  // namespace home
