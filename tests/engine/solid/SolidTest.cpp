/*
 * Checks solid models, their camera and their painter, from bare geometry up to pixels read back
 * from a texture. Two tests work on numbers: which way triangles face, and whether Ray undoes what
 * ToViewport does. The other two paint, and set up an offscreen page before they do. The loop is
 * shared state, so the tests that use it reset it at both ends.
 */
#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/draw/Sheets.h"
#include "engine/draw/SolidPainter.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"
#include "engine/solid/ModelRenderer.h"
#include "engine/solid/SolidCamera.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

TEST(ModelTest, FacesLookOutwards) {
  const auto model = Model::Decode("crate", R"([
    { "box": [1, 2, 3], "round": 0.1, "at": [0, 1, 0] },
    { "turned": [[0.2, 0], [0.3, 0.5], [0.2, 1]], "at": [0, 2, 0] } ])");
  // The box is 2 high around y = 1 and fills 0 to 2; the turned piece stands on it and adds 1,
  // which makes 3.
  EXPECT_NEAR(model->Bounds().low.y, 0, 1e-4f);
  EXPECT_NEAR(model->Bounds().high.y, 3, 1e-4f);
  EXPECT_NEAR(model->Bounds().Size().z, 3, 1e-4f);
  const SolidMesh& mesh = model->Mesh();
  for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
    const SolidVertex& a = mesh.vertices[mesh.triangles[i]];
    const Vec3 b = mesh.vertices[mesh.triangles[i + 1]].position,
               c = mesh.vertices[mesh.triangles[i + 2]].position;
    const Vec3 face = Cross(b - a.position, c - a.position);
    // A triangle that has shrunk to a line or a point has no direction to compare.
    if (face.Length() < 1e-5f) continue;
    EXPECT_GT(Dot(face, a.normal), 0) << "triangle " << i / 3;
  }
}

TEST(SolidCameraTest, ARayLeadsBackToThePointThatIsSeen) {
  Loop::Reset();
  Node* node = Node::Create("camera");
  node->SetPosition({2000, 7, -16});
  node->SetRotation(Quat::Euler({17, 10, 0}));
  auto* camera = node->Add<SolidCamera>();
  camera->target = RenderTexture::Create(700, 980);
  const Vec3 point(2001, 2, 1);
  for (const float zoom : {1.0f, 1.4f}) {
    camera->zoom = zoom;
    const Vec3 seen = camera->ToViewport(point);
    EXPECT_GT(seen.z, 0);
    const SolidCamera::Line ray = camera->Ray(seen.XY());
    const Vec3 away = point - ray.from;
    // Taking off the part of away that runs along the ray leaves the distance between point and
    // ray. This holds as long as ray.way has length 1.
    EXPECT_LT((away - ray.way * Dot(away, ray.way)).Length(), 0.01f) << zoom;
  }
  EXPECT_LT(camera->ToViewport({2000, 7, -20}).z, 0) << "behind the eye";
  Loop::Reset();
}

TEST(SolidCameraTest, WhatStandsBeforeItIsPaintedAndTheRestStaysTransparent) {
  Loop::Reset();
  tests::OffscreenPage page{240, 160};
  auto* camera = Node::Create("camera")->Add<SolidCamera>();
  camera->target = RenderTexture::Create(200, 200);
  Node* crate = Node::Create("crate");
  crate->SetPosition({0, 0, 10});
  crate->Add<ModelRenderer>()->model =
      Model::Decode("crate", R"([ { "box": [2, 2, 2], "color": "#FF0000" } ])");
  Loop::RunFrame(0.02);
  const Picture seen = camera->target->Read();
  EXPECT_GT(seen.At(100, 100).r, 150);
  EXPECT_LT(seen.At(100, 100).b, 100);
  EXPECT_EQ(seen.At(100, 100).a, 255);
  EXPECT_EQ(seen.At(10, 100).a, 0);
  camera->zoom = 2;  // its lower edge stays where it is
  Loop::RunFrame(0.02);
  const Picture larger = camera->target->Read();
  // Zoom 2 doubles all heights above the lower edge. Rows count from the top, so row 30 is 170 up
  // and now shows what was at 85, still crate; row 100 shows what was at 50, below the crate.
  EXPECT_EQ(seen.At(100, 30).a, 0);
  EXPECT_EQ(larger.At(100, 30).a, 255);
  EXPECT_EQ(larger.At(100, 100).a, 0);
  Loop::Reset();
}

// What it had is somebody else's by then.
TEST(SolidPainterTest, WhatItHasFreedIsntFreedOnceMore) {
  Loop::Reset();
  tests::OffscreenPage page{240, 160};
  SolidPainter painter;
  const auto crate = Model::Decode("crate", R"([ { "box": [2, 2, 2] } ])");
  uint32_t shape = painter.CreateShape(crate->Mesh());
  // The call hands back the old setting, which has to be restored at the end because it outlives
  // this test.
  const bool before = LetSheetsComeLater(false);
  ASSERT_TRUE(painter.Paint(0, 10, 10, {}));
  painter.FreeShape(shape);

  LetSheetsComeLater(true);
  shape = painter.CreateShape(crate->Mesh());
  ASSERT_FALSE(painter.Paint(0, 10, 10, {})) << "it has just begun to get ready";
  std::vector<GLuint> others;  // phones give out names anew
  for (GLuint name = 1; name < 100; ++name) {
    // glIsTexture is false for a name that was deleted or never bound, and in OpenGL ES binding
    // such a name makes a texture of it. So the loop takes over names below 100 that the painter
    // has given back.
    if (glIsTexture(name)) continue;
    glBindTexture(GL_TEXTURE_2D, name);
    others.push_back(name);
  }
  painter.FreeShape(shape);
  // If the painter still held a name from the first shape and deleted it again, one of these would
  // be gone.
  for (const GLuint other : others) EXPECT_TRUE(glIsTexture(other)) << other;
  glDeleteTextures(GLsizei(others.size()), others.data());
  LetSheetsComeLater(before);
  Loop::Reset();
}

}  // namespace
