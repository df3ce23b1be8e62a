/*
 * Gives a board piece its picture by id, moves it with a short swell or shrink, and ends it with
 * an effect and an animation. Init must come first with an id from 1 to 4, since Destroy uses the
 * id to pick one of four effects.
 */
#include "minigames/journey/ConquerBaseBlocker.h"

#include "assets/AssetManager.h"
#include "config/tables/IconTable.h"
#include "engine/motion/Sequence.h"
#include "minigames/journey/JourneyEffects.h"

namespace minigames {
namespace {

constexpr int kFirstIcon = 912;
constexpr const char* kDestroyEffects[] = {"ConquerBaseBlockDestroyRed", "ConquerBaseBlockDestroyGreen",
                                           "ConquerBaseBlockDestroyBlue", "ConquerBaseBlockDestroyYellow"};

}  // namespace

void ConquerBaseBlocker::Init(int id) {
  m_Id = id;
  // Ids 1 to 4 read the icon rows 912 to 915.
  const config::IconTableData* icon = config::GameTable::IconTableAsset.Lookup(kFirstIcon + id - 1);
  if (icon) Icon->sprite = assets::AssetManager::LoadSprite(icon->IconName);
}

void ConquerBaseBlocker::Destroy() {
  ShowJourneyEffect(kDestroyEffects[m_Id - 1], GetNode());
  engine::Ref<engine::Node> node = &GetNode();
  // The node may be gone before the animation ends, so the callback holds a Ref and checks it.
  engine::TweenDelay(Anim->Play("common_destroy"), [node] {
    if (node) node->Destroy();
  });
}

// The one that comes over the other swells a little, the other shrinks.
void ConquerBaseBlocker::MoveTo(engine::Vec3 place, float seconds, bool isAbove) {
  constexpr float kSqueeze = 0.08f;
  engine::Node& node = GetNode();
  // Ends an earlier move first, so that two tweens do not pull at the piece.
  engine::KillTweens(&node, true);
  Icon->sortingLayer = isAbove ? "Effect" : "Block";
  engine::TweenMove(&node, place, seconds).OnComplete([this] { Icon->sortingLayer = "Block"; });
  engine::MakeSequence()
      .Append(engine::TweenScale(&node, isAbove ? 1.2f : 0.8f, kSqueeze))
      .Append(engine::TweenScale(&node, 1, kSqueeze));
}

}  // namespace minigames
