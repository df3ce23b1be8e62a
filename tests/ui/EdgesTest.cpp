// A finger must find each window's cross, on the narrowest phone, too.
#include <filesystem>

#include "assets/AssetManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "support/Pictures.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using engine::Node;
using engine::RectTransform;

// Puts each template whose name starts with UICtrl on the canvas of the middle layer and measures
// how near its crosses come to the left and right edge. A cross is known by its place in the tree:
// a node Sign right under a node Face, and it is the Face that is measured. OnScreen brings it
// into the canvas's own space, where the room is measured too.
struct EdgesTest : tests::Windows {
  Node& screen = *ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Middle);

  engine::Rect OnScreen(const RectTransform& part) const {
    const engine::Rect& rect = part.LocalRect();
    const auto corner = [&](engine::Vec2 at) {
      return screen.ToLocal(part.GetNode().ToWorld({at.x, at.y, 0})).XY();
    };
    // Two opposite corners are enough only while the part isn't turned against the screen.
    const engine::Vec2 low = corner(rect.Min()), high = corner(rect.Max());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }
};

TEST_F(EdgesTest, NoCrossLiesAtTheEdgeOfTheScreen) {
  constexpr float kLeast = 20;  // between them
  const engine::Rect room = RectTransform::Of(screen)->LocalRect();
  for (const auto& file : std::filesystem::directory_iterator(tests::SourceFolder() / "content/templates")) {
    const std::string name = file.path().stem().string();
    Node* window = name.starts_with("UICtrl") ? assets::AssetManager::InstAsset(name, &screen) : nullptr;
    if (!window) continue;
    Step();
    for (const RectTransform* sign : window->AllInChildren<RectTransform>(true)) {
      const Node* face = sign->GetNode().Parent();
      if (sign->GetNode().Name() != "Sign" || !face || face->Name() != "Face") continue;
      const engine::Rect cross = OnScreen(*RectTransform::Of(*face));
      // In a room from -540 to 540 a cross may reach from -520 to 520.
      EXPECT_LE(cross.Max().x + kLeast, room.Max().x) << name;
      EXPECT_GE(cross.Min().x - kLeast, room.Min().x) << name;
    }
    assets::AssetManager::DestroyAsset(name, window);
  }
}

}  // namespace
