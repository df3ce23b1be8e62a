/*
 * Shows a house as a set of parts, each an instantiated asset kept in m_parts under its name. Init
 * puts up the initial parts and repeats the changes of all completed steps without animation;
 * PlayBuildStep makes the changes of one step with animation. Both finish by removing a change's
 * old part and showing its new one, which is why a house looks the same on the next visit.
 */
#include "minigames/house/StoryMiniGameSpinePresenter.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "core/GameServices.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Layout.h"
#include "minigames/journey/JourneyEffects.h"

namespace minigames {

using Mode = StoryMiniGameTransitionMode;
using config::GameTable::StoryMiniGameSceneTableAsset;
using config::GameTable::StoryMiniGameStepTableAsset;

namespace {

constexpr std::string_view ANIM_TOBUILD = "tobuild", ANIM_IDLE = "idle";
constexpr float kWidth = 10.8f;  // units; sky and meadow go on above and below

bool Has(const std::vector<int>& orders, const StoryMiniGameStepTableData& step) {
  return std::ranges::find(orders, step.StepOrder) != orders.end();
}

}  // namespace

void StoryMiniGameSpinePresenter::Init(int sceneID, const std::vector<int>& completedStepOrders) {
  ReleaseAssets();
  m_sceneID = sceneID;
  const StoryMiniGameSceneTableData* scene = StoryMiniGameSceneTableAsset.Lookup(sceneID);
  if (!scene) return;
  for (const std::string& part : scene->InitialParts) Show(part);
  // The order matters: if step 1 turns A into B and step 2 turns B into C, only C is left. The
  // other way round, B would stay beside it.
  for (const StoryMiniGameStepTableData* step : StoryMiniGameStepTableAsset.GetSortedSteps(sceneID)) {
    if (!Has(completedStepOrders, *step)) continue;
    for (const auto* change : step->GetTransitions()) {
      Destroy(change->OldPart);
      Show(change->NewPart);
    }
  }
}

void StoryMiniGameSpinePresenter::ReleaseAssets() {
  for (auto& part : m_parts) part.second.Release();
  m_parts.clear();
}

void StoryMiniGameSpinePresenter::FitCamera() const {
  engine::Camera* camera = core::GameServices::Current().Camera2D();
  if (!camera) return;
  // The orthographic size is half the height. At an aspect of 0.5 it is 10.8 / 2 / 0.5 = 10.8, so
  // the camera sees 21.6 units in height and the full 10.8 in width.
  camera->orthographicSize = kWidth / 2 / camera->Aspect();
  camera->GetNode().SetPosition({0, 0, camera->GetNode().Position().z});
  engine::Layout::Settle();  // windows are as large as what it sees, and lie on the picture
}

const StoryMiniGameStepTableData* StoryMiniGameSpinePresenter::GetNextPendingStep(
    const std::vector<int>& completedStepOrders) const {
  for (const StoryMiniGameStepTableData* step : StoryMiniGameStepTableAsset.GetSortedSteps(m_sceneID)) {
    // Gaps are filled first: with 1 and 3 done out of three steps, this gives 2.
    if (!Has(completedStepOrders, *step)) return step;
  }
  return nullptr;
}

engine::Skeleton* StoryMiniGameSpinePresenter::Show(const std::string& part) {
  if (part.empty()) return nullptr;
  // Creates an empty entry for a new name. A part already there is used again, and one that
  // couldn't be instantiated is tried anew at the next call.
  assets::EntityObject& entity = m_parts[part];
  if (!entity.entity) entity = assets::AssetManager::Instantiate(part);
  return entity.entity ? entity.entity->Get<engine::Skeleton>() : nullptr;
}

// Gives the seconds to wait for. Without the part or the animation that is 0, so a step goes on
// rather than hangs.
float StoryMiniGameSpinePresenter::Play(const std::string& part, std::string_view animation, bool loop) {
  engine::Skeleton* skeleton = Show(part);
  if (!skeleton || !skeleton->HasAnimation(animation)) return 0;
  if (animation == ANIM_TOBUILD) {
    ShowJourneyEffect("JourneyDust", skeleton->GetNode());
    app::AudiosManager::Instance().PlayAudioByName("AreaHammer", 1);
  }
  return skeleton->SetAnimation(0, animation, loop)->Duration();
}

void StoryMiniGameSpinePresenter::Destroy(const std::string& part) {
  const auto found = m_parts.find(part);
  // A part that isn't there is passed over, so PlayBuildStep may remove the same old part in more
  // than one pass.
  if (found == m_parts.end()) return;
  found->second.Release();
  m_parts.erase(found);
}

// First whatever goes before the new comes, then the new; all of a kind at the same time.
engine::Task<> StoryMiniGameSpinePresenter::PlayBuildStep(const StoryMiniGameStepTableData& step,
                                                          engine::CancelToken) {
  const auto changes = step.GetTransitions();
  float wait = 0;
  for (const auto* change : changes) {
    // Instant takes the old part away at once, and the two chain modes let it play its tobuild
    // first. The wait is the longest of them: 1.2 and 0.8 seconds make 1.2.
    if (change->GetMode() == Mode::Instant) Destroy(change->OldPart);
    if (change->GetMode() == Mode::ChainBuild || change->GetMode() == Mode::ChainShow)
      wait = std::max(wait, Play(change->OldPart, ANIM_TOBUILD, false));
  }
  co_await engine::Seconds(wait);
  wait = 0;
  for (const auto* change : changes) {
    // DeferOld keeps the old part standing while the new one is built. ChainShow holds its new
    // part back until the last pass, where it appears in idle without being built.
    if (change->GetMode() != Mode::DeferOld) Destroy(change->OldPart);
    if (change->GetMode() != Mode::ChainShow)
      wait = std::max(wait, Play(change->NewPart, ANIM_TOBUILD, false));
  }
  co_await engine::Seconds(wait);
  // Removes the old parts that DeferOld left and sets every new part to its idle loop.
  for (const auto* change : changes) {
    Destroy(change->OldPart);
    Play(change->NewPart, ANIM_IDLE, true);
  }
}

}  // namespace minigames
