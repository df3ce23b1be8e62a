/*
 * Shows floor cards in the bottom layer, adds the second layer to a single card, and flies a new
 * card from the rabbit to its cell.
 */
#include "board/blockers/single/MagicRabbitGroundBlocker.h"

#include <algorithm>
#include <cstdlib>

#include "board/cells/Tiled.h"
#include "board/view/BlockerMono.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr float kCardFliesCell = 0.16f, kMostTime = 0.5f;  // seconds

}  // namespace

void MagicRabbitGroundBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  Mono()->ChangeSortLayer("BlockBottom");
  Mono()->ChangeSortLayerOrder(int(Layer()) - 12);
}

bool MagicRabbitGroundBlocker::UpgradeToTwoLayers() {
  // A double card has the other id already and stays as it is.
  if (IsGone() || Id() != BlockerID::magic_rabbit_ground_a_id) return false;
  SetTabledata(BlockerID::magic_rabbit_ground_b_id);
  CurHP = TableData().data.HP;
  ShowAnew();
  PlayCommonAnimation("rabbitcard_laid");
  return true;
}

float MagicRabbitGroundBlocker::FlyFromOrigin(const Tiled& origin) {
  PlayCommonAnimation("rabbitcard_laid");
  const int cells =
      std::max(std::abs(origin.Row() - SelfTiled->Row()), std::abs(origin.Col() - SelfTiled->Col()));
  // Two cells take 0.32 s; from four on the limit of 0.5 s holds.
  const float seconds = std::min(kCardFliesCell * float(cells), kMostTime);
  if (cells < 1) return 0;
  // The callback is empty: the running timer itself keeps damage off the card.
  m_flyTimer.StartHolding(seconds, [] {});
  if (Mono()) {
    engine::Node& node = Mono()->GetNode();
    node.SetLocalPosition(origin.LocalPosition());
    engine::TweenMove(&node, LocalPosition(), seconds);
  }
  return seconds;
}

}  // namespace board
