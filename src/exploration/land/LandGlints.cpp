/*
 * Keeps a glint over things that still lie under closed areas. Show stores the map and a pointer
 * to the records, which must outlive this component, and calls Refresh. Refresh compares the map's
 * things with the glints at hand: missing ones are made, and those whose area has opened are
 * handed to PutOut, which fades and destroys them.
 */
#include "exploration/land/LandGlints.h"

#include <algorithm>

#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"
#include "exploration/FogExplorationLand.h"

namespace exploration {
namespace {

constexpr int kAhead = 5;  // areas

}  // namespace

void LandGlints::Show(int mapId, const LandRecords& records) {
  m_mapId = mapId;
  m_records = &records;
  Refresh();
}

void LandGlints::Refresh() {
  if (!m_records) return;
  const std::vector<FogExplorationItemData>& things = FogExplorationLand::Of(m_mapId).Items();
  // The highest open area that holds a thing. With 3 and 7 open, glints are made up to area 12.
  int farthest = 0;
  for (const FogExplorationItemData& thing : things) {
    if (m_records->IsCloudAreaUnlocked(thing.BelongCloudAreaId))
      farthest = std::max(farthest, thing.BelongCloudAreaId);
  }
  for (const FogExplorationItemData& thing : things) {
    const bool isHidden = !m_records->IsCloudAreaUnlocked(thing.BelongCloudAreaId);
    const auto glint = m_glints.find(thing.ItemId);
    if (glint != m_glints.end()) {
      if (isHidden) continue;
      PutOut(glint->second, Alive()).Start();
      // Forgotten at once, though it still fades: otherwise the next Refresh would start a second
      // PutOut for it.
      m_glints.erase(glint);
    } else if (isHidden && (thing.CoinCount() > 0 || thing.IsBottle()) &&
               thing.BelongCloudAreaId <= farthest + kAhead) {
      const char* look = thing.IsBottle() ? "FogExplorationGlintBottle" : "FogExplorationGlint";
      engine::Node* node = engine::Instantiate(look, &GetNode());
      if (!node) return;
      node->SetLocalPosition(thing.Position);
      m_glints[thing.ItemId] = node;
    }
  }
}

engine::Task<> LandGlints::PutOut(engine::Ref<engine::Node> glint, engine::CancelToken) {
  constexpr float kDelay = 0.5f, kFade = 0.4f;  // seconds
  co_await engine::Seconds(kDelay);
  // The node may vanish between frames, so each round asks for it again.
  for (float left = 1; left > 0 && glint; left -= engine::Time::Delta() / kFade) {
    for (auto* part : glint->AllInChildren<engine::SpriteRenderer>()) part->color.a = left;
    co_await engine::NextFrame();
  }
  if (glint) glint->Destroy();
}

}  // namespace exploration
