/*
 * Dresses the box for a rank, then either animates it whole or lays out its pieces. Init and
 * ShowPieces both begin with SetLook, and each animation started here runs through Play on the
 * node's skeleton.
 */
#include "activities/ranks/StreakBox.h"

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"

namespace activities {

constexpr int kOpens = 288, kShines = 289, kCloses = 290;  // sounds

void StreakBox::SetLook(int rank) {
  // Skins are numbered two ahead of ranks, so rank 1 wears skin "3", while the sprite's name below
  // ends in the plain rank.
  if (auto* box = GetNode().Get<engine::Skeleton>()) box->SetSkin(std::to_string(rank + 2));
  if (Reward)
    Reward->sprite =
        assets::AssetManager::LoadSprite(engine::Format("ui_buffactivity_streak_reward_three{}", rank));
}

void StreakBox::Init(int rank, int curRank) {
  SetLook(rank);
  Play(curRank >= rank ? "open_reset" : "close_reset");
}

std::vector<engine::Node*> StreakBox::ShowPieces(int rank) {
  SetLook(rank);
  Reward->GetNode().SetActive(false);
  GlassThreeItems->SetActive(true);
  const std::vector<engine::Node*>& ranks = GlassThreeItems->Children();
  // Ranks count from 1 and children from 0: rank 2 leaves child 1 on. A rank without a child makes
  // at() below throw.
  for (size_t i = 0; i < ranks.size(); ++i) ranks[i]->SetActive(int(i) == rank - 1);
  const std::vector<engine::Node*> pieces = ranks.at(size_t(rank - 1))->Children();
  for (engine::Node* piece : pieces) piece->SetActive(true);
  return pieces;
}

void StreakBox::PlayOpenAnim() {
  Play("open");
  for (int sound : {kOpens, kShines}) app::AudiosManager::Instance().PlayOneShot(sound);
}

void StreakBox::PlayCloseAnim() {
  Play("close");
  app::AudiosManager::Instance().PlayOneShot(kCloses);
}

float StreakBox::Play(std::string_view animation, float speed) {
  auto* box = GetNode().Get<engine::Skeleton>();
  if (!box) return 0;
  box->timeScale = speed;
  // A clip of 1 second at speed 2 returns 0.5, so speed must not be 0.
  return box->SetAnimation(0, animation, false)->Duration() / speed;
}

}  // namespace activities
