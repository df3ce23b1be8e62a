#pragma once
// The area as it is seen behind home: its ground, what is still in disorder, and all that was built. It lies
// in the world, under all windows: a page of 1080 x 1920 whose middle is (0, 0) and whose unit is 100 pixels.
// Tall screens show less of its sides, wide ones less of its top and bottom, and more beside it.
//
//   AreaScene::Instance().ShowCurrentArea();
//   co_await AreaScene::Instance().ComeNear(task);
//   co_await AreaScene::Instance().PlaySpineBuildAnim(task, 1);   // it is built before the player's eyes
//   co_await AreaScene::Instance().StepBack(0.4f);
#include <map>
#include <string>

#include "areas/AreaBehindBoard.h"
#include "areas/MiniBuildTables.h"
#include "areas/SpineAnimationManager.h"
#include "assets/AssetManager.h"
#include "core/SingletonBase.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/loop/Task.h"
#include "engine/motion/Tween.h"

namespace areas {

class AreaScene : public core::SingletonBase<AreaScene> {
 public:
  void Start(engine::Node& sceneRoot, engine::Camera& camera);
  bool HasScene() const { return DisplayAreasId() != 0; }
  int DisplayAreasId() const { return m_areasId; }  // 0 while none is shown
  std::string Leaves() const;                       // a sprite; empty while none is shown

  void ShowCurrentArea();         // as far as it is built
  void ShowUnbuilt(int areasId);  // as it was found, for the film of its building
  // Done when it stands there; at once when there is nothing to be seen of it.
  engine::Task<> PlaySpineBuildAnim(MiniBuildData task, float speed);
  void PlaySendBackAnima();              // the area's figures are glad
  static constexpr int kInFront = 3000;  // of all that stands there
  engine::Node* ShowEffect(std::string_view name, engine::Vec3 onPage, float scale = 1, int order = kInFront);
  // Over these parts of the page, and over what makes way for them.
  void ShowDust(std::string_view name, std::vector<engine::Rect> parts, float speed);
  // What this task builds fills the picture, as far as no edge of the page comes into sight.
  engine::Tween ComeNear(const MiniBuildData& task);
  engine::Tween StepBack(float seconds);

  engine::Vec3 ToWorld(engine::Vec3 onPage) const;
  engine::Node* Root() const { return m_root.Get(); }  // the area's; what lies over it comes in here
  void SetSpineRootActive(bool active);
  void MoveScene(float screens) { m_moved = screens; }  // with the pages of home, to the right
  // At home the bar of tabs and the buttons above it end there, in parts of the screen's height. The place stands above
  // them, or Play would cover what is built. `seen` is 0 once they have left the picture.
  void StandAbove(float bar, float buttons, float seen);
  // The part of it that cards show, as it stands now, also while home is out of sight. Null where there is none.
  engine::Task<std::shared_ptr<engine::Sprite>> Photograph();
  // A level begins: behind the board lies the area as far as it is built, out of focus, until home is back.
  void OnChangeBuildsActive(bool isAtHome);  // the game calls it with false alone
  std::string LeafOfLevel() const;           // that grows around the board: leaves_<it>_top and its kin
  // Its lens sees all that can be built there, and the player goes on seeing the place as it stands.
  void FinishForLens();
  void TakeBackFinished();

 private:
  friend class FitsScreen;
  struct Shown {
    assets::EntityObject entity;
    engine::Ref<SpineAnimationManager> anim;
  };
  void Fit();
  engine::Tween MoveTo(float nearness, float seconds);
  void Clear();
  bool ShowGround(int areasId);
  // Made by the first use; null without a template.
  SpineAnimationManager* Find(const std::string& templateName);
  SpineAnimationManager_App1* Ground() const;
  void ShowBuilt(const MiniBuildData& task);
  void ShowParts(const MiniBuildData& task);

  engine::Ref<engine::Node> m_page, m_root;  // the second holds the area itself
  engine::Ref<engine::Node> m_lens;          // while a picture is taken
  engine::Ref<engine::Node> m_leaving;       // the old look of what is being built
  engine::Ref<AreaBehindBoard> m_behindBoard;
  engine::Ref<engine::Camera> m_camera;
  std::map<std::string, Shown> m_parts;
  std::vector<std::string> m_forLens;  // of these
  std::string m_groundName;
  int m_areasId = 0;
  bool m_isInSight = true;
  float m_moved = 0;
  engine::Vec2 m_lookedAt;  // on the page
  float m_zoom = 1;         // once it is near
  float m_nearness = 0;     // 0 to 1
};

}  // namespace areas
