/*
 * Shows a blocker through its own node and a child node named Icon, which bears the main picture
 * and its clips. Reset finds or makes that child and clears what earlier use has left, so it comes
 * before calls such as ShowIcon, which use Icon unchecked, unless the template names one. Other
 * parts are looked up by node name at each call. The clip methods that start at once meet in the
 * private Play, while m_loop keeps the main picture's loop for GoOn.
 */
#include "board/view/BlockerMono.h"

#include "board/view/JoinedBackgroundMono.h"
#include "config/tables/IconTable.h"
#include "engine/content/Template.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/Tween.h"
#include "engine/text/TextRenderer.h"

namespace board {

using engine::Node;

void BlockerMono::EnsureParts() {
  // A template that names its own Icon ends here, and Animator stays as the template set it. It
  // can be null, so the clip methods check it.
  if (Icon) return;
  Node* icon = GetNode().FindDeep("Icon");  // a copy has it already
  if (!icon) {
    icon = Node::Create("Icon", &GetNode());
    icon->Add<engine::SpriteRenderer>();
    icon->Add<engine::Animation>();
  }
  Icon = icon->Get<engine::SpriteRenderer>();
  Animator = icon->Get<engine::Animation>();
}

void BlockerMono::Reset() {
  EnsureParts();
  Node& icon = Icon->GetNode();
  for (auto* player : GetNode().AllInChildren<engine::Animation>(true)) player->Stop();
  // Otherwise GoOn would bring back a loop from the earlier use.
  m_loop.clear();
  // Tweens end before the pose is set below; one still running would write over it.
  engine::KillTweens(&icon);
  engine::KillTweens(&GetNode());
  if (auto* sheets = GetNode().Get<JoinedBackgroundMono>()) {
    sheets->Begin({}, 0);
    Icon->sprite = nullptr;
  }
  icon.SetLocalPosition({});
  icon.SetLocalAngle(0);
  icon.SetLocalScale(1);
  Icon->color = {};
  Icon->flipX = Icon->flipY = false;
  Icon->drawMode = engine::SpriteDrawMode::Simple;
  GetNode().SetLocalAngle(0);
  GetNode().SetLocalScale(1);
  SetActive(true);
}

void BlockerMono::EndPushes() {
  engine::KillTweens(&GetNode(), true);
  engine::KillTweens(&GetNode());  // one that was pushed away has just begun its way back
}

void BlockerMono::ShowIcon(int iconId) { Icon->sprite = config::GameTable::IconTableAsset.GetIcon(iconId); }
void BlockerMono::SetIconScale(float scale) { GetNode().SetLocalScale(scale); }

void BlockerMono::ChangeSortLayer(std::string_view layer) {
  using engine::MaskInteraction;
  // Any layer with Mask in its name counts, in exactly this spelling.
  const bool isMasked = layer.find("Mask") != std::string_view::npos;
  const MaskInteraction masked = isMasked ? MaskInteraction::VisibleInsideMask : MaskInteraction::None;
  // A group sorts its pictures as one, so it alone gets the layer, but masking is set on each
  // renderer, hidden ones included. Without a group only Icon is changed.
  if (auto* group = GetNode().Get<engine::SortingGroup>()) {
    group->sortingLayer = layer;
    for (auto* picture : GetNode().AllInChildren<engine::Renderer>(true)) picture->maskInteraction = masked;
  } else {
    Icon->sortingLayer = layer;
    Icon->maskInteraction = masked;
  }
}
void BlockerMono::ChangeSortLayerOrder(int order) {
  auto* group = GetNode().Get<engine::SortingGroup>();
  (group ? group->sortingOrder : Icon->sortingOrder) = order;
}

void BlockerMono::ShowPart(std::string_view name, bool isShown) {
  if (Node* part = GetNode().FindDeep(name)) part->SetActive(isShown);
}
void BlockerMono::SetPartIcon(std::string_view name, int iconId) {
  Node* part = GetNode().FindDeep(name);
  if (auto* picture = part ? part->Get<engine::SpriteRenderer>() : nullptr) {
    picture->sprite = config::GameTable::IconTableAsset.GetIcon(iconId);
  }
}
void BlockerMono::SetPartText(std::string_view name, std::string text) {
  Node* part = GetNode().FindDeep(name);
  if (auto* label = part ? part->Get<engine::TextRenderer>() : nullptr) label->text = std::move(text);
}
void BlockerMono::MovePart(std::string_view name, engine::Vec3 to, float seconds) {
  Node* part = GetNode().FindDeep(name);
  if (!part) return;
  // This comes before the immediate case too, or an earlier move would pull the part away again. A
  // stretch that is running on the part ends as well, since it has the same tween target.
  engine::KillTweens(part);
  if (seconds <= 0) return part->SetLocalPosition(to);
  engine::TweenMove(part, to, seconds).SetEase(engine::Ease::Linear);
}
void BlockerMono::TurnPart(std::string_view name, float degrees) {
  if (Node* part = GetNode().FindDeep(name)) part->SetLocalAngle(degrees);
}
void BlockerMono::StretchPart(std::string_view name, engine::Vec2 size, float seconds) {
  Node* part = GetNode().FindDeep(name);
  auto* picture = part ? part->Get<engine::SpriteRenderer>() : nullptr;
  if (!picture) return;
  const engine::Vec2 from = picture->size;
  if (seconds <= 0) return void(picture->size = size);
  // The share runs from 0 to 1: from width 2 to width 6 it is 4 at half way. The start size is
  // taken beforehand, because the picture's size changes with each step.
  engine::TweenFloat(0, 1, seconds,
                     [picture, from, size](float share) { picture->size = from + (size - from) * share; })
      .SetEase(engine::Ease::Linear)
      .SetTarget(part);
}
// Without such a part the answer is the position of the blocker's own node.
engine::Vec3 BlockerMono::PartPosition(std::string_view name) const {
  const Node* part = GetNode().FindDeep(name);
  return (part ? *part : GetNode()).Position();
}

Node* BlockerMono::Copy() const {
  Node* copy = engine::CopyNode(GetNode(), GetNode().Parent());
  copy->Get<BlockerMono>()->EnsureParts();
  return copy;
}
Node* BlockerMono::CopyToFly(std::string_view start, std::string_view flying) const {
  Node* figure = Copy();
  auto* looks = figure->Get<BlockerMono>();
  // This layer has no Mask in its name, so the figure also loses its masking and can be seen
  // outside the board.
  looks->ChangeSortLayer("UI");
  looks->Play(start);
  looks->PlayQueued(flying);
  return figure;
}
// The copy hangs beside the blocker, not under it, so it doesn't follow the blocker's node. The
// answer is null when there is no such part.
Node* BlockerMono::CopyPartToFly(std::string_view name) const {
  const Node* part = GetNode().FindDeep(name);
  if (!part) return nullptr;
  Node* copy = engine::CopyNode(*part, GetNode().Parent());
  for (auto* picture : copy->AllInChildren<engine::Renderer>(true)) picture->sortingLayer = "UI";
  return copy;
}

// A named part gets its player when first asked for, so templates need not bring one. No name
// means the main picture.
engine::Animation* BlockerMono::Player(std::string_view part) const {
  if (part.empty()) return Animator ? &*Animator : nullptr;
  Node* node = GetNode().FindDeep(part);
  if (!node) return nullptr;
  auto* player = node->Get<engine::Animation>();
  return player ? player : node->Add<engine::Animation>();
}
float BlockerMono::Play(std::string_view clip, std::string_view part, engine::ClipWrap wrap,
                        bool fromItsEnd) {
  engine::Animation* player = Player(part);
  engine::AnimationState* state = player && !clip.empty() ? player->State(clip) : nullptr;
  // The clip is looked up before anything is played, so an unknown one leaves the running clip
  // alone.
  if (!state) return 0;
  state->wrap = wrap;
  const float length = player->Play(clip);
  if (fromItsEnd) {
    // Sampling at once puts the last pose on the nodes without waiting for the animation's next
    // update.
    state->time = length;
    player->Sample();
  }
  return length;
}
float BlockerMono::Play(std::string_view clip, std::string_view part) {
  return Play(clip, part, engine::ClipWrap::Default, false);
}
void BlockerMono::PlayLoop(std::string_view clip, std::string_view part) {
  // Only the main picture's loop is remembered; loops on parts don't change what GoOn returns to.
  if (part.empty()) m_loop = clip;
  Play(clip, part, engine::ClipWrap::Loop, false);
}
void BlockerMono::GoOn() {
  if (!m_loop.empty()) PlayQueued(m_loop);
}
void BlockerMono::ShowLastPose(std::string_view clip, std::string_view part) {
  Play(clip, part, engine::ClipWrap::ClampForever, true);
}
void BlockerMono::PlayQueued(std::string_view clip) {
  if (Animator && Animator->Has(clip)) Animator->PlayQueued(clip);
}
void BlockerMono::StopClips() {
  // The remembered loop stays, so GoOn can still start it afterwards.
  if (Animator) Animator->Stop();
}

}  // namespace board
