#pragma once
// On the root of each template that an area is put together from.
//
//   "SpineAnimationManager": { "SpineAnim": "" },  "Skeleton": {}          a part of a building
//   "SpineAnimationManager_App1": { "OldChangeObjs": ["Old/Weeds", ...] }  the ground of the area
//
// A clip that builds it ends with the part as it stands in the template. Its events: "PlaySound" with a
// sound; particles with "ShowEffect" around it and "ShowBehind" it; and "ShowDust" with clouds that cover it.
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"

namespace areas {

// Rectangles that hold all that is seen of the pictures below the node, in this space above it. Shadows reach far aside and
// don't count.
std::vector<engine::Rect> SeenParts(const engine::Node& node, const engine::Node* space);

class SpineAnimationManager : public engine::Component {
 public:
  engine::Ref<engine::Skeleton> SpineAnim;
  engine::Ref<engine::Animation> OtherEffect;  // one more clip that goes with the building
  FIELDS(SpineAnim, OtherEffect)

  void OnCreated() override;
  engine::Rect Extent() const { return m_extent; }  // on its page, as it stands in the template

 private:
  void OnStateEvent(engine::SkeletonEvent event);
  std::vector<engine::Rect> m_parts;  // of it, in which something is seen
  engine::Rect m_extent;
};

// Figures of an area that are glad about something new.
struct SpineInSceneSendBack {
  std::vector<engine::Ref<engine::Skeleton>> SpineAnim;
  std::string SendBackAnimName, AfterAnimName_Loop;  // once; and what follows
  FIELDS(SpineAnim, SendBackAnimName, AfterAnimName_Loop)
};

// The area behind a level's board (AreaBehindBoard.h).
struct AreaStage {
  float OverBoard = 0;              // this height of the page lies at the board's upper edge
  std::string Far;                  // what one sees between there and the goals: content/drawings/far_….svg
  std::string Leaf = "broad";       // what grows around the board: content/drawings/leaves_….svg
  std::vector<engine::Vec2> Lamps;  // on the page, lit in the evening
  std::vector<float> Posts{-3.4f, 3.4f};  // across the page, where the board's lamps stand beside the path
  FIELDS(OverBoard, Far, Leaf, Lamps, Posts)
};

class SpineAnimationManager_App1 : public SpineAnimationManager {
 public:
  std::vector<engine::Ref<engine::Node>> OldChangeObjs;  // what makes way for the task BuildId 1, 2, ...
  SpineInSceneSendBack SendBackInfos;
  int BgSoundId = 0;  // goes on as long as the area is in sight; 0: none
  // Lies on all that is still in disorder, and lifts step by step as the area is built.
  std::vector<engine::Color> Shades;
  float Foot = 0;                                   // of the lowest thing that is built there, on the page
  float PictureTop = 5.75f, PictureHeight = 7.95f;  // the strip of the page that its pictures show
  AreaStage Stage;
  std::string Leaves = "home_leaves";  // that grow at home's signs over it
  FIELDS(SpineAnim, OtherEffect, OldChangeObjs, SendBackInfos, BgSoundId, Shades, Foot, PictureTop,
         PictureHeight, Stage, Leaves)

  engine::Node* OldLook(int buildId) const;                              // null when it has none
  void ShowLight(float seconds, const engine::Node* leaving = nullptr);  // as far as the area is built
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace areas
