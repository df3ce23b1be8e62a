/*
 * Shows the board's floor, lends out the views of its pieces and plays the effects and flights
 * above them. Floor and pieces hang under m_shaken, which Enter scales and PlayShake moves;
 * effects and flights hang under m_flights beside it and keep still. Views, pictures and flights
 * are reused: templates go through the ResourcePool, those made here wait in the m_idle lists.
 * ShowComposeFlight notes in m_composed where a piece went, and a later ShowCollectFlight for that
 * piece starts from there.
 */
#include "board/view/TiledMapMono.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/effects/views/LevelDisplayManager.h"
#include "board/flights/CollectFlights.h"
#include "board/flights/StepStars.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMono.h"
#include "engine/motion/Tween.h"
#include "engine/particles/ParticleRenderer.h"

namespace board {

using assets::AssetManager;
using assets::ResourcePool;
using engine::Ease;
using engine::Node;
using engine::Rect;
using engine::Vec3;

namespace {

// Seconds.
constexpr float kShake = 0.4f, kEffect = 2, kCompose = 0.12f, kShuffle = 0.5f, kStar = 0.4f;
constexpr float kSwell = 0.08f, kSettle = 0.14f, kSwollen = 1.15f;  // a collected piece before it flies
constexpr float kBirth = 0.3f;                                      // until a new special piece has popped up

void Swell(Node& picture) {
  // Grows to 1.15 in 0.08 s and returns to 1 in another 0.14 s. The picture is held by reference,
  // so its node has to outlive both tweens.
  engine::TweenScale(&picture, kSwollen, kSwell).SetEase(Ease::OutQuad).OnComplete([&picture] {
    engine::TweenScale(&picture, 1, kSettle).SetEase(Ease::InOutQuad);
  });
}

// A weak phone shows so many at once; the others are counted without. Effects play among them.
bool IsSkyFull(const Node& flights) {
  constexpr int kMost = 15;
  if (!Level().Features().IsPhoneWeak()) return false;
  // Only active children with a CollectAnimation count: idle flights stay here switched off, and
  // effects have the same parent.
  return std::ranges::count_if(flights.Children(), [](const Node* flight) {
           return flight->IsActive() && flight->Get<CollectAnimation>();
         }) >= kMost;
}

// The light round what bursts: a weak phone leaves it out in a cascade.
bool AreRingsEnough(const Node& flights) {
  constexpr int kMost = 10;
  if (!Level().Features().IsPhoneWeak()) return false;
  return std::ranges::count_if(flights.Children(), [](const Node* flight) {
           const Node* ring = flight->IsActive() ? flight->Find("Ring") : nullptr;
           return ring && ring->IsActive();
         }) >= kMost;
}

}  // namespace

TiledMapMono* TiledMapMono::Create(Node* parent) {
  Node* node = Node::Create("TiledMap", parent);
  auto* view = node->Add<TiledMapMono>();
  view->m_shaken = Node::Create("Shaken", node);
  view->m_floor = Node::Create("Tileds", view->m_shaken.Get());
  view->m_blockers = Node::Create("Blockers", view->m_shaken.Get());
  view->m_flights = Node::Create("Flights", node);
  Level().Map().SetMono(view);
  LevelDisplayManager::Instance();
  return view;
}

void TiledMapMono::OnDestroyed() {
  // Signs off only if the map still points to this view; another one may have been set since, and
  // that must stay.
  if (Level().Map().Mono() == this) Level().Map().SetMono(nullptr);
}

// --- the board itself ---

void TiledMapMono::Show(TiledMap& map) {
  // Clear goes first, so Show can be called again for each new board without leaving cells of the
  // old one.
  Clear();
  SetPosition(map.Position());
  for (const auto& tiled : map.TiledArray()) {
    if (!tiled->IsValidTiled()) continue;
    Node* node = Node::Create("Tiled", m_floor.Get());
    node->SetLocalPosition(tiled->LocalPosition());
    tiled->Mono = node->Add<TiledMono>();
    // Gives a chequered floor: row 2, column 3 makes 5, which is odd and therefore dark, and its
    // four direct neighbours are light.
    tiled->Mono->Build((tiled->Row() + tiled->Col()) % 2 == 1);
    if (tiled->IsRecycle) tiled->Mono->ShowExit();
  }
  m_outline.Show(map, *m_floor);
}

// Puts an empty floor in place of the old one, so the next Clear doesn't touch what was taken.
// This view then no longer keeps track of the old node, and removing it falls to the caller.
Node* TiledMapMono::TakeFloor() {
  Node* old = m_floor.Get();
  m_floor = Node::Create("Tileds", m_shaken.Get());
  return old;
}

Node* TiledMapMono::AddFloorNode(const Tiled& tiled) {
  Node* node = Node::Create("Floor", m_floor.Get());
  node->SetLocalPosition(tiled.LocalPosition());
  return node;
}

void TiledMapMono::Clear() {
  m_shaken->SetLocalPosition({});
  m_composed.clear();
  // These point to components on the floor nodes destroyed next, so they are reset first. The
  // cells are those of the level's current map.
  for (const auto& tiled : Level().Map().TiledArray()) tiled->Mono = nullptr;
  // Walks over a copy, because destroying a node may change the list of children it is in.
  for (Node* node : std::vector<Node*>(m_floor->Children())) node->Destroy();
}

void TiledMapMono::SetPosition(Vec3 position) { GetNode().SetLocalPosition(position); }

void TiledMapMono::MoveEffects(Vec3 by) {
  // Idle pictures and flights are moved as well, which does no harm to pictures, as TakePicture
  // places them anew.
  for (Node* effect : m_flights->Children()) effect->SetLocalPosition(effect->LocalPosition() + by);
}

// Tries the template's pool first, then the idle views, then makes a new one, so an unknown or
// empty name still yields a view. Reset runs in all three cases, since the view may have served
// another piece.
BlockerMono* TiledMapMono::TakeBlocker(std::string_view prefabName) {
  BlockerMono* view = nullptr;
  if (!prefabName.empty() && AssetManager::IsValidAsset(prefabName)) {
    view = ResourcePool::Instance().Pop<BlockerMono>(prefabName, m_blockers.Get());
  }
  // An idle view may have been destroyed in the meantime; its reference is then null, and the loop
  // goes on to the next.
  while (!view && !m_idle.empty()) {
    view = m_idle.back().Get();
    m_idle.pop_back();
  }
  if (!view) view = Node::Create("Blocker", m_blockers.Get())->Add<BlockerMono>();
  view->Reset();
  return view;
}

void TiledMapMono::GiveBack(BlockerMono& view) {
  // Views with a PoolBase go back to their pool. The others are hidden and kept in m_idle, where
  // TakeBlocker finds them.
  if (view.PoolBase) return view.Recycle();
  view.SetActive(false);
  m_idle.emplace_back(&view);
}

// --- effects ---

void TiledMapMono::Enter(const TiledMap& map) {
  constexpr float kFrom = 0.88f, kSeconds = 0.3f, kUntilSeen = 0.05f;
  Rect board;
  for (const auto& tiled : map.TiledArray()) {
    const Vec3 at = tiled->LocalPosition();
    // Each cell adds a tiny box round its centre, so the result spans the centres of the valid
    // cells.
    if (tiled->IsValidTiled()) board = engine::Around(board, {at.x, at.y, 0.01f, 0.01f});
  }
  // Of what is in sight: a long level is shown from its last part on.
  const Vec3 middle = Vec3(board.Center()) + map.Position() - GetNode().LocalPosition();
  const auto show = [shaken = m_shaken.Get(), middle](float size) {
    // Scaling alone would pull the board towards the node's origin; the shift keeps its middle in
    // place. With the middle at y = 5 and size 0.88, the node moves to 0.6, and 5 * 0.88 + 0.6 is
    // 5 again. At size 1 the shift is 0.
    shaken->SetLocalScale(size);
    shaken->SetLocalPosition(middle * (1 - size));
  };
  engine::KillTweens(m_shaken.Get(), true);
  // Applied at once, because the tween starts only after its delay and the board would stand there
  // at full size until then.
  show(kFrom);
  // A float tween has no node of its own; the target ties it to m_shaken, so that KillTweens on
  // that node finds it.
  engine::TweenFloat(kFrom, 1, kSeconds, show)
      .SetDelay(kUntilSeen)
      .SetEase(Ease::OutBack)
      .SetTarget(m_shaken.Get());
}

void TiledMapMono::PlayShake(bool isBig) {
  engine::KillTweens(m_shaken.Get(), true);
  // Starts from rest, so that a shake cut short by the next one leaves no offset behind.
  m_shaken->SetLocalPosition({});
  const float way = isBig ? 0.14f : 0.06f;
  engine::TweenShakeMove(m_shaken.Get(), {way, way, 0}, kShake, 24);
}

void TiledMapMono::ShowEffect(std::string_view name, Vec3 at) {
  // The effect goes back to its pool after kEffect seconds, so one that plays longer is cut off.
  if (Node* effect = TakeEffect(name, at)) ResourcePool::Instance().Push(name, effect, kEffect);
}

void TiledMapMono::ShowEffectOn(const BlockerMono& piece, std::string_view name) {
  constexpr float kGoesAlong = 0.7f, kLeap = 1;  // its view may serve another piece by then
  Node* effect = TakeEffect(name, piece.GetNode().LocalPosition());
  if (!effect) return;
  const auto follow = [effect, on = engine::Ref(&piece.GetNode())](float) {
    // Stops following when the piece's node is gone, hidden or more than 1 away from the effect: a
    // view reused elsewhere jumps, while a falling one moves a little each frame.
    if (!on || !on->IsActive() || Distance(on->LocalPosition(), effect->LocalPosition()) > kLeap) return;
    effect->SetLocalPosition(on->LocalPosition());
  };
  // The following ends after 0.7 s, well before the effect returns to the pool after 2 s. Keep
  // kGoesAlong below kEffect, or the tween would move an effect already in other use.
  engine::TweenFloat(0, 1, kGoesAlong, follow).SetTarget(effect);
  ResourcePool::Instance().Push(name, effect, kEffect);
}

Node* TiledMapMono::TakeEffect(std::string_view name, Vec3 at) {
  if (name.empty() || !AssetManager::IsValidAsset(name)) return nullptr;
  Node* effect = ResourcePool::Instance().Pop(name, m_flights.Get());
  if (!effect) return nullptr;
  for (auto* particles : effect->AllInChildren<engine::ParticleRenderer>(true)) {
    // Only particles still on the default layer are lifted to "Effect"; a layer chosen in the
    // template stays.
    if (particles->sortingLayer == engine::SortingLayer()) particles->sortingLayer = "Effect";
  }
  if (Node* ring = effect->Find("Ring")) {
    // Switched off before counting, so that this ring isn't counted itself. With ten already
    // showing on a weak phone, the eleventh stays dark; otherwise it is switched on again, even if
    // its last use left it off.
    ring->SetActive(false);
    ring->SetActive(!AreRingsEnough(*m_flights));
  }
  effect->SetLocalPosition(at);
  effect->SetActive(true);
  return effect;
}

void TiledMapMono::ShowSwapFlash(Vec3 at, bool isHorizontal) {
  ShowEffect(isHorizontal ? "CommonExchangeEffectH" : "CommonExchangeEffectV", at);
}

// Arrows run along the cells that fall another way than down.
void TiledMapMono::PlayMoveDirectionTips(const TiledMap& map) {
  for (const auto& tiled : map.TiledArray()) {
    if (!tiled->IsValidTiled() || tiled->FallingDir() == Direction::Down || !tiled->CanMoveBlocker) continue;
    tiled->CanMoveBlocker->PlayMoveDirectionTipsAnimation();
  }
}

engine::SpriteRenderer* TiledMapMono::TakePicture(engine::Asset<engine::Sprite> sprite, Vec3 at, int order) {
  engine::SpriteRenderer* picture = nullptr;
  while (!picture && !m_idlePictures.empty()) {
    picture = m_idlePictures.back().Get();
    m_idlePictures.pop_back();
  }
  if (!picture) picture = Node::Create("Flight", m_flights.Get())->Add<engine::SpriteRenderer>();
  Node& node = picture->GetNode();
  // A reused picture may still have a tween on it and keeps its last angle and scale, so all of
  // this is set anew before it is shown.
  engine::KillTweens(&node);
  picture->sprite = std::move(sprite);
  picture->color = {};
  picture->sortingLayer = "Effect";
  picture->sortingOrder = order;
  node.SetLocalPosition(at);
  node.SetLocalAngle(0);
  node.SetLocalScale(1);
  node.SetActive(true);
  return picture;
}

void TiledMapMono::ShowComposeFlight(const Blocker& piece, Vec3 to) {
  if (!piece.Mono()) return;
  // Noted even if the piece needs no flight, as its collecting is to start from this place too.
  // The position is local to the board.
  m_composed[piece.Guid()] = to;
  // The piece already in the target cell has no way to go and plays an animation instead.
  if (piece.LocalPosition() == to) return void(piece.Mono()->Play("piece_gathers"));
  auto* picture = TakePicture(piece.Mono()->Picture(), piece.LocalPosition(), 0);
  // A separate picture flies, so the piece's own view isn't moved. On arrival it is hidden and
  // kept for TakePicture.
  engine::TweenMove(&picture->GetNode(), to, kCompose).SetEase(Ease::InQuad).OnComplete([this, picture] {
    picture->GetNode().SetActive(false);
    m_idlePictures.emplace_back(picture);
  });
}

// By way of the middle of the board.
void TiledMapMono::ShowShuffleFlight(Blocker& piece, Vec3 from, Vec3 via, float turn) {
  if (!piece.Mono()) return;
  Node* node = &piece.Mono()->GetNode();
  // A fall or an earlier shuffle still moving this node would compete with the new tweens.
  engine::KillTweens(node);
  node->SetLocalPosition(from);
  // Two halves of 0.5 s each: to `via`, then on to the piece's cell. That target is read now, not
  // at half time, so the piece must already have its new position when this is called. The turn
  // runs beside it and is undone in the second half.
  engine::TweenMove(node, via, kShuffle)
      .SetEase(Ease::InCubic)
      .OnComplete([node, to = piece.LocalPosition()] {
        engine::TweenMove(node, to, kShuffle).SetEase(Ease::OutCubic);
      });
  engine::TweenTurn(node, turn, kShuffle).SetEase(Ease::InCubic).OnComplete([node] {
    engine::TweenTurn(node, 0, kShuffle).SetEase(Ease::OutCubic);
  });
}

void TiledMapMono::ShowStepStar(Vec3 to) {
  // Used when StepStars has no starting point: 2 above the upper edge, so a board 8 high gives y =
  // 6.
  const Vec3 aboveBoard(0, Level().Map().BoardWorldHeight() / 2 + 2);
  Fly(AssetManager::LoadSprite("ui_common_star"),
      {.StartPos = Level().Shared<StepStars>().from.value_or(aboveBoard),
       .EndPos = to,
       .CBTime = kStar,
       .SortLayer = 100,
       .CurveType = CollectCurveType::enCatCollection});
}

// --- into the panel ---

void TiledMapMono::ShowCollectFlight(const Blocker& blocker, int targetId, Vec3 from, Vec3 to, float wait,
                                     std::function<void()> arrived) {
  // Without a view, or with a full sky, the arrival is reported at once, so whoever waits for it
  // still goes on.
  if (!blocker.Mono() || IsSkyFull(*m_flights)) return arrived();
  // A zero vector stands for "not given" and is replaced by the piece's own position.
  CollectData flight{.StartPos = from == Vec3() ? blocker.Position() : from,
                     .EndPos = to,
                     .CallBack = std::move(arrived),
                     .WaitFly = wait,
                     .SortLayer = TakeCollectLayer()};
  // Both calls come before the flight's fields are read below, so a CollectObj set by them is
  // taken into account. The blocker's own call comes second and can change what the first one set.
  SetCollectFlight(blocker.Id(), flight);
  blocker.OnCollectSetSpecialCollectData(flight);
  auto* figure = flight.CollectObj ? flight.CollectObj->Get<BlockerMono>() : nullptr;
  if (figure) figure->ChangeSortLayerOrder(flight.SortLayer);
  const int shownId =
      HasTrait(blocker.Id(), KindTrait::FliesInItsColor) ? RootBlockId(blocker.Id()) : targetId;
  // With an object of its own the flight needs no picture, hence -1.
  const int pictureId = flight.CollectObj ? -1 : shownId;
  // What has become part of a special piece leaves from there, once that is born.
  const auto composed = m_composed.extract(blocker.Guid());
  if (composed) {
    // The noted place is local to the board while flights run in the world, so the board's
    // position is added.
    flight.StartPos = GetNode().Position() + composed.mapped();
    flight.WaitTime = kBirth;
    flight.OrginScaleX = flight.OrginScaleY = 0;
  } else if (blocker.IsBaseBlocker()) {
    flight.WaitTime = kSwell;
    ShowEffect(blocker.TableData().data.EffectPath + "_collected", blocker.LocalPosition());
  }
  // TakeFlight wraps the callback inside the data, so it has to run before the data is moved into
  // InitAnimation.
  CollectAnimation& picture = TakeFlight(flight);
  picture.InitAnimation(pictureId, std::move(flight));
  if (!composed && blocker.IsBaseBlocker()) Swell(picture.sprRenderer->GetNode());
}

void TiledMapMono::ShowCoinFlight(Vec3 from, Vec3 to, float wait, std::function<void()> arrived) {
  Fly(AssetManager::LoadSprite("ui_common_coin"), {.StartPos = from,
                                                   .EndPos = to,
                                                   .CallBack = std::move(arrived),
                                                   .WaitFly = wait,
                                                   .SortLayer = TakeCollectLayer()});
}

// Each goes under the one before, and all over the panel, which lies at 40.
int TiledMapMono::TakeCollectLayer() {
  constexpr int kFirst = 99, kLayers = 30;
  // Runs from 99 down to 70 and starts over: flight 0 gets 99, flight 29 gets 70, flight 30 gets
  // 99 again.
  return kFirst - m_collected++ % kLayers;
}

void TiledMapMono::Fly(engine::Asset<engine::Sprite> sprite, CollectData data) {
  CollectAnimation& picture = TakeFlight(data);
  picture.InitAnimation(std::move(sprite), std::move(data));
}

// It is given back when it has arrived.
CollectAnimation& TiledMapMono::TakeFlight(CollectData& data) {
  CollectAnimation* flight = nullptr;
  if (AssetManager::IsValidAsset("CollectAnimation")) {
    flight = ResourcePool::Instance().Pop<CollectAnimation>("CollectAnimation", m_flights.Get());
  }
  while (!flight && !m_idleFlights.empty()) {
    flight = m_idleFlights.back().Get();
    m_idleFlights.pop_back();
  }
  if (!flight) flight = Node::Create("CollectAnimation", m_flights.Get())->Add<CollectAnimation>();
  // Gives the flight back first and then calls `arrived`, which may be empty, as with
  // ShowStepStar. The flight has to end through this callback, or it won't be reused.
  data.CallBack = [this, flight, arrived = std::move(data.CallBack)] {
    if (flight->PoolBase) {
      flight->Recycle();
    } else {
      flight->SetActive(false);
      m_idleFlights.emplace_back(flight);
    }
    if (arrived) arrived();
  };
  return *flight;
}

}  // namespace board
