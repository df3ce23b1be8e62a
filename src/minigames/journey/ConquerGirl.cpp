/*
 * Turns a state into movements of her skeleton. A table gives each state a first animation, for
 * some a second that follows it in a loop, and for some a sound. Play looks the state up, starts
 * it on track 0 and returns how long the first part lasts, so that a caller can wait for it. Her
 * eyes loop on track 1, apart from all this, and events within the animations change the skin that
 * shows her face.
 */
#include "minigames/journey/ConquerGirl.h"

#include "app/device/AudiosManager.h"

namespace minigames {
namespace {

constexpr int kAmazedAudio = 484, kHappyAudio = 483;
constexpr float kWalkScale = 1.25f;

// The first, and what she then goes on with. One that stands alone goes on itself when it loops.
struct Movement {
  SpineAniState state;
  const char* first;
  const char* then = nullptr;
  bool loops = false;
  int sound = 0;
};
using S = SpineAniState;
// Each state of the enum has a row here, and Play counts on it: it uses what it finds without a
// test, so a new state needs a row too.
constexpr Movement kMovements[] = {
    {S::enFail_Sad, "Sad01", "Sad01_idle"},
    {S::enWalk, "Walk", nullptr, true},
    {S::enWalkDown, "WalkDown_01"},
    {S::enWalkDown3_1, "WalkDown_level3_1", nullptr, true},
    {S::enFear, "Fear", "Fear_idle"},
    {S::enAmazed, "Amazed", "Amazed_idle", false, kAmazedAudio},
    {S::enFail_Cry, "Cry", "Cry_idle"},
    {S::enThink, "Think", "Think_idle"},
    {S::enInterested, "Interested", "Interested_idle"},
    {S::enInterested_Idle, "Interested_idle", nullptr, true},
    {S::enSwimMove, "Swim_move_happy", nullptr, true},
    {S::enSwimIdle, "Swim_idle", nullptr, true},
    {S::enWalkUp, "WalkUP"},
    {S::enWalkUp3_3, "WalkUP_level3_3"},
    {S::enInterested_Walk, "Interested", "Walk"},
    {S::enHappy_WalkHappy, "Happy", "Walk_happy", false, kHappyAudio},
    {S::enWalkHappy, "Walk_happy", nullptr, true},
    {S::enFly11_1, "Fly11_1"},
    {S::enJump10_2, "Jump_10_2"},
    {S::enInterested_Blink, "Interested", "Blink"},
    {S::enBlink, "Blink", nullptr, true},
    {S::enHappy_Blink, "Happy", "Blink", false, kHappyAudio},
    {S::enGlacier_Torch, "Glacier_Torch"},
    {S::enGlacier_Sliding, "Glacier_Sliding"},
    {S::enGlacier_Hoehead, "Glacier_Hoehead_7_1"},
    {S::enGlacier_Pickup, "Glacier_Pickup_7_2"},
    {S::enGlacier_PickupIdle, "Glacier_PickupIdle_7_2", nullptr, true},
    {S::enGlacier_PickupWalk, "Glacier_PickupWalk_7", nullptr, true},
    {S::enGlacier_PickDown, "Glacier_Pickdown_7_3"},
};

// The climbs, "WalkUP" and "WalkUP_level3_3", keep their own speed; the capital U tells them apart
// from the rest. "Glacier_PickupWalk_7" keeps its own as well, since it does not begin with
// "Walk".
bool IsWalk(std::string_view animation) {
  return animation.starts_with("Walk") && !animation.starts_with("WalkU");
}

}  // namespace

void ConquerGirl::OnCreated() { GirlSpineAnim->Events.Add(engine::On<&ConquerGirl::OnStateEvent>(this)); }

// Her eyes close now and then, whatever else she does.
void ConquerGirl::OnEnabled() { GirlSpineAnim->SetAnimation(1, "Eyes", true); }

float ConquerGirl::Play(SpineAniState state) {
  const auto* movement = std::ranges::find(kMovements, state, &Movement::state);
  if (movement->sound) app::AudiosManager::Instance().PlayLimitSound(movement->sound);
  const engine::Track first = GirlSpineAnim->SetAnimation(0, movement->first, movement->loops);
  if (IsWalk(movement->first)) first->timeScale = kWalkScale;
  if (movement->then) {
    const engine::Track then = GirlSpineAnim->AddAnimation(0, movement->then, true);
    // Each animation in the queue has its own speed: in enInterested_Walk the first part runs as
    // drawn and only the walk after it is quicker.
    if (IsWalk(movement->then)) then->timeScale = kWalkScale;
  }
  // At a scale of 1.25, an animation of one second is over after 0.8. For one that loops this is a
  // single round.
  return first->Duration() / first->timeScale;
}

void ConquerGirl::OnStateEvent(engine::SkeletonEvent event) {
  if (event.name == "Face") GirlSpineAnim->SetSkin(event.argument);
}

}  // namespace minigames
