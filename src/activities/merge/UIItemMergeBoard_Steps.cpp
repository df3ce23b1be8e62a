// What the rules have done, as the player sees it: one step after another, while the next push may already begin.
#include "activities/merge/UIItemMergeBoard.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "engine/motion/Tween.h"
#include "ui/core/GUIManager.h"

namespace activities {

using app::PlaySound;
using engine::Ease;
using engine::Node;
using engine::Vec3;
using ui::GUIManager;

namespace {

constexpr float kSettleTime = 0.16f, kPopTime = 0.2f, kFlyPause = 0.07f;
constexpr float kCloudTime = 0.4f, kRowTime = 0.45f;
constexpr float kDive = 7, kDiveTime = 0.5f, kArrival = 0.5f;  // into a door, and out on its other side
constexpr int kMergeAudio = 803, kLastMergeAudio = 813, kMaskAudio = 815, kFlyAudio = 619, kTakeAudio = 749,
              kDoorAudio = 756;

}  // namespace

void UIItemMergeBoard::Play(MergeSteps steps) {
  m_idle = 0;
  m_flying = 0;
  const auto isLarge = [](const MergeStep& step) {
    return step.kind == MergeStep::Opened || step.kind == MergeStep::RowsMoved ||
           step.kind == MergeStep::MapOpened;
  };
  const auto isEarly = [&](const MergeStep& step) {
    return isLarge(step) || !IsOpenToSee(step.cell) || !IsOpenToSee(step.from);
  };
  const auto first = m_isLeaving ? steps.begin() : std::ranges::find_if(steps, isEarly);
  m_isLeaving = m_isLeaving || std::ranges::count(steps, MergeStep::MapOpened, &MergeStep::kind) > 0;
  std::for_each(steps.begin(), first, [this](const MergeStep& step) { ShowStep(step); });
  m_waiting.insert(m_waiting.end(), first, steps.end());
  RefreshStars();
  if (!m_waiting.empty() && !m_isPlaying) PlayWaiting(m_playing.Token()).Start();
}

// Clouds may still lie there, or something else may have to come first.
bool UIItemMergeBoard::IsOpenToSee(int cell) const {
  const auto isAbout = [cell](const MergeStep& step) { return step.cell == cell || step.from == cell; };
  return cell < 0 ||
         (m_tileds.contains(cell) && !m_clouded.contains(cell) && std::ranges::none_of(m_waiting, isAbout));
}

engine::Task<> UIItemMergeBoard::PlayWaiting(engine::CancelToken shown) {
  m_isPlaying = true;
  while (!m_waiting.empty()) {
    const MergeStep step = m_waiting.front();
    m_waiting.pop_front();
    if (step.kind == MergeStep::Opened) {
      co_await OpenRegion(step.count, shown);
    } else if (step.kind == MergeStep::RowsMoved) {
      co_await MoveRows(step.count, shown);
    } else if (step.kind == MergeStep::MapOpened) {
      co_await OpenMap(step, shown);
    } else {
      ShowStep(step);
    }
  }
  m_isPlaying = false;
  SyncOnceFree();
}

void UIItemMergeBoard::ShowStep(const MergeStep& step) {
  UIItemMergeBlock* block = BlockAt(step.cell);
  switch (step.kind) {
    case MergeStep::Moved:
    case MergeStep::Swapped: {
      std::swap(m_blocks[step.cell], m_blocks[step.from]);
      if (UIItemMergeBlock* moved = BlockAt(step.cell)) Settle(*moved, step.cell);
      if (UIItemMergeBlock* other = BlockAt(step.from)) Settle(*other, step.from);
      break;
    }
    case MergeStep::Merged:
      DropBlock(step.from, false);
      Pop(step.cell, step.item);
      break;
    case MergeStep::Unmasked:
      if (block) block->SetMask(*m_game, step.count);
      PlayEffect("MergeBlockMaskDestroy", WorldOf(step.cell));
      PlaySound(kMaskAudio);
      break;
    case MergeStep::Placed:
    case MergeStep::Bubbled:
      FlyIn(step);
      break;
    case MergeStep::Kept:
      FlyToButton(step);
      break;
    case MergeStep::Taken:
      PlayEffect("MergeBlockMergeEffect", WorldOf(step.cell));
      PlaySound(kTakeAudio);
      if (Node* taker = TakerOf(m_game->ItemOf(step.item)); block && taker) {
        m_blocks.erase(step.cell);
        FlyAway(*block, *taker);
      } else {
        DropBlock(step.cell, true);
      }
      break;
    case MergeStep::Deleted:
    case MergeStep::Burst:
      PlayEffect("MergeBubbleBlockDestroy", WorldOf(step.cell));
      DropBlock(step.cell, true);
      break;
    case MergeStep::Freed:
      Pop(step.cell, step.item);
      break;
    default:
      break;
  }
  if (OnStep) OnStep(step);
}

Node* UIItemMergeBoard::TakerOf(const MergeItem* item) const {
  if (!item) return nullptr;
  return item->Kind() == MergeBlockType::UpgradeItem ? Source.Get()
         : item->Kind() == MergeBlockType::FeedItem  ? Animal.Get()
                                                     : nullptr;
}

void UIItemMergeBoard::PlayEffect(const char* name, Vec3 world) {
  auto& pool = assets::ResourceUIPool::Instance();
  Node* effect = pool.Pop(name, &TopLayer->GetNode());
  if (!effect) return;
  effect->SetPosition(world);
  effect->SetActive(true);
  pool.Push(name, effect, 2);
}

// Back to its place, or on to the new one: never longer than a moment.
void UIItemMergeBoard::Settle(UIItemMergeBlock& block, int cell) {
  Node& node = block.GetNode();
  engine::KillTweens(&node);
  node.SetParent(&BlockLayer->GetNode(), true);
  node.SetAsLastSibling();
  engine::TweenMove(&node, PositionOf(cell), kSettleTime).SetEase(Ease::OutCubic);
  engine::TweenScale(&node, 1, kSettleTime).SetEase(Ease::OutBack);
}

// Both have become the next of their chain: it is there at once, and swells.
void UIItemMergeBoard::Pop(int cell, int item) {
  const UIItemMergeBlock* old = BlockAt(cell);
  const int mask = old ? old->Mask() : 0;
  UIItemMergeBlock* block = AddBlock({cell, item, mask});
  if (!block) return;
  Node& node = block->GetNode();
  node.SetAsLastSibling();
  node.SetLocalScale(0.8f);
  engine::TweenScale(&node, 1, kPopTime).SetEase(Ease::OutBack, 5);
  PlayEffect("MergeBlockMergeEffect", node.Position());
  const MergeItem* row = m_game->ItemOf(item);
  PlaySound(std::min(kMergeAudio + (row ? row->Level - 1 : 0), kLastMergeAudio));
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::SignalVibrateLevel1);
}

void UIItemMergeBoard::FlyIn(const MergeStep& step) {
  const bool isBubble = step.kind == MergeStep::Bubbled;
  UIItemMergeBlock* block =
      AddBlock({step.cell, step.item + (isBubble ? MergeCell::kBubble : 0), step.count});
  if (!block) return;
  Node& node = block->GetNode();
  node.SetAsLastSibling();
  const Vec3 end = PositionOf(step.cell);
  const Vec3 start = step.from >= 0 ? PositionOf(step.from)
                     : Source       ? BlockLayer->GetNode().ToLocal(Source->Position())
                                    : end;
  const float delay = kFlyPause * float(m_flying++);
  const Vec3 top{(start.x + end.x) / 2, std::max(start.y, end.y) + kPitch * 0.9f, 0};
  node.SetLocalPosition(start);
  node.SetLocalScale(0);
  engine::TweenScale(&node, 1, kFlyTime).SetEase(Ease::OutBack).SetDelay(delay);
  engine::TweenPath(&node, {top, end}, kFlyTime).SetEase(Ease::InOutSine).SetDelay(delay);
  PlaySound(kFlyAudio);
}

void UIItemMergeBoard::FlyToButton(const MergeStep& step) {
  UIItemMergeBlock* block = BlockAt(step.from);
  if (block && block->Item() == step.item) {
    m_blocks.erase(step.from);
  } else {
    block = GUIManager::Instance().AddUIItem<UIItemMergeBlock>(&TopLayer->GetNode());
    if (!block) return;
    block->Setup(*m_game, {.item = step.item});
    block->GetNode().SetPosition(step.from >= 0 ? WorldOf(step.from) : Source ? Source->Position() : Vec3());
  }
  WaitingButton ? FlyAway(*block, *WaitingButton) : block->Recycle();
}

void UIItemMergeBoard::FlyAway(UIItemMergeBlock& block, Node& target) {
  Node& node = block.GetNode();
  engine::KillTweens(&node);
  node.SetParent(&TopLayer->GetNode(), true);
  const float delay = kFlyPause * float(m_flying++);
  engine::TweenScale(&node, 0.7f, kFlyTime).SetDelay(delay);
  engine::TweenMoveWorld(&node, target.Position(), kFlyTime)
      .SetEase(Ease::InOutSine)
      .SetDelay(delay)
      .OnComplete([thing = engine::Ref(&block)] {
        if (thing) thing->Recycle();
      });
}

// ---------------------------------------------------------------- regions

engine::Task<> UIItemMergeBoard::OpenRegion(int region, engine::CancelToken shown) {
  if (BeforeOpening) co_await BeforeOpening(region);
  float delay = 0;
  for (auto at = m_clouded.begin(); at != m_clouded.end();) {
    const auto [cell, itsRegion] = *at;
    if (itsRegion != region) {
      ++at;
      continue;
    }
    at = m_clouded.erase(at);
    if (UIItemMergeBlock* found = BlockAt(cell)) {
      found->GetNode().SetActive(true);
      found->GetNode().SetLocalScale(0);
      engine::TweenScale(&found->GetNode(), 1, kCloudTime).SetDelay(delay).SetEase(Ease::OutBack);
    }
    if (UIItemMergeCloud* cloud = CloudAt(cell)) cloud->Lift(delay);
    m_clouds.erase(cell);
    delay += 0.05f;
  }
  ShowClouds();
  co_await engine::Seconds(kCloudTime + delay, shown);
  const bool isMoving = !m_waiting.empty() && m_waiting.front().kind == MergeStep::RowsMoved;
  if (!isMoving) SyncOnceFree();
}

// What lies in the rows that leave flies behind the button meanwhile.
engine::Task<> UIItemMergeBoard::MoveRows(int rows, engine::CancelToken shown) {
  LetGo();
  const int columns = m_game->Geometry().columns, shownRows = m_game->Geometry().rows;
  for (int row = 0; row < rows; ++row) AddRow(m_firstRow + shownRows + row);
  for (const MergeCell& cell : m_game->Cells()) {
    if (cell.index < (m_firstRow + shownRows) * columns ||
        cell.index >= (m_firstRow + shownRows + rows) * columns)
      continue;
    const bool isClouded = m_game->IsClouded(cell);
    if (UIItemMergeBlock* block = cell.item > 0 ? AddBlock(cell) : nullptr)
      block->GetNode().SetActive(!isClouded);
    if (isClouded) m_clouded[cell.index] = cell.region;
  }
  ShowClouds();
  while (!m_waiting.empty() && m_waiting.front().kind == MergeStep::Kept) {
    ShowStep(m_waiting.front());
    m_waiting.pop_front();
  }
  co_await engine::TweenMove(&Scroll->GetNode(), {0, -kPitch * float(rows), 0}, kRowTime * float(rows))
      .SetEase(Ease::InOutSine);
  if (shown.IsCancelled()) co_return;
  LetGo();
  m_firstRow += rows;
  Scroll->GetNode().SetLocalPosition({});
  std::erase_if(m_tileds, [&](const auto& tiled) {
    const bool isGone = tiled.first < m_firstRow * columns;
    if (isGone && tiled.second) tiled.second->Recycle();
    return isGone;
  });
  for (const auto& [index, tiled] : m_tileds)
    if (tiled) tiled->GetNode().SetLocalPosition(PositionOf(index));
  for (const auto& [index, block] : m_blocks) {
    if (!block) continue;
    engine::KillTweens(&block->GetNode());
    block->GetNode().SetLocalPosition(PositionOf(index));
    block->GetNode().SetLocalScale(1);
  }
  Sync();
}

// The key opens the door, all that lies in the open flies into the basket, and the view dives through.
engine::Task<> UIItemMergeBoard::OpenMap(MergeStep opened, engine::CancelToken shown) {
  LetGo();
  if (BeforeOpening) co_await BeforeOpening(opened.count);
  if (shown.IsCancelled()) co_return;
  m_flying = 0;
  while (!m_waiting.empty() && m_waiting.front().kind == MergeStep::Kept) {
    ShowStep(m_waiting.front());
    m_waiting.pop_front();
  }
  co_await engine::Seconds(kFlyTime, shown);
  Node& view = Scroll->GetNode();
  const Vec3 door = opened.cell >= 0 ? PositionOf(opened.cell) : Vec3();
  PlaySound(kDoorAudio);
  engine::TweenScale(&view, kDive, kDiveTime).SetEase(Ease::InCubic);
  co_await engine::TweenMove(&view, door * -kDive, kDiveTime).SetEase(Ease::InCubic);
  if (shown.IsCancelled()) co_return;
  DropAll();
  m_isLeaving = std::ranges::count(m_waiting, MergeStep::MapOpened, &MergeStep::kind) > 0;
  Lay();
  if (OnStep) OnStep(opened);
  view.SetLocalScale(kArrival);
  co_await engine::TweenScale(&view, 1, kDiveTime).SetEase(Ease::OutCubic);
}

}  // namespace activities
