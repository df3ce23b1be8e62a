/*
 * Cuts a scrolling board to a window with a second camera. The board moves to a layer that only
 * this camera draws, into a texture, and a mesh in the window shows the texture with edges that
 * SetEdges can fade. The destructor gives the main camera and the board their layers back. Without
 * a camera the constructor leaves everything as it is, and SetEdges does nothing.
 */
#include "board/multiboard/BoardScrollViewportClip.h"

#include <cmath>

#include "core/GameServices.h"
#include "core/utils/Objects.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RenderTexture.h"

namespace board {
namespace {

using engine::Node;
using engine::Rect;

constexpr int kLayer = 20;
constexpr float kUpperEdge = 0.5f, kLowerEdge = 0.92f;  // over which it fades

}  // namespace

BoardScrollViewportClip::BoardScrollViewportClip(Node& board, const Rect& window)
    : m_board(&board), m_camera(core::GameServices::Current().Camera2D()), m_window(window) {
  if (!m_camera) return;
  // Pixels per world unit, so that the picture is as sharp as the screen: 1920 pixels at a size of
  // 9.6 give 100, and a window 8 wide gets 800.
  const float perUnit = m_camera->PixelRect().height / (2 * m_camera->orthographicSize);
  auto texture = engine::RenderTexture::Create(int(std::ceil(window.width * perUnit)),
                                               int(std::ceil(window.height * perUnit)));
  m_lens = Node::Create("BoardScrollClip", board.Parent());
  m_lens->SetPosition({window.Center().x, window.Center().y, m_camera->GetNode().Position().z});
  auto* eye = m_lens->Add<engine::Camera>();
  eye->orthographicSize = window.height / 2;
  // Comes before the main camera, which shows what this one has drawn.
  eye->order = m_camera->order - 1;
  eye->background = {0, 0, 0, 0};
  eye->cullingMask = 1u << kLayer;
  eye->target = texture;

  auto* picture = Node::Create("Picture", m_lens.Get())->Add<engine::MeshRenderer>();
  picture->GetNode().SetPosition({window.Center().x, window.Center().y});
  picture->texture = texture;
  picture->sortingLayer = "Block";
  picture->mesh = m_mesh = std::make_shared<engine::Mesh>();
  SetEdges(0);
  core::Utility::SetLayers(board, kLayer);
  m_camera->cullingMask &= ~eye->cullingMask;
}

BoardScrollViewportClip::~BoardScrollViewportClip() {
  if (m_camera) m_camera->cullingMask |= 1u << kLayer;
  if (m_board) core::Utility::SetLayers(*m_board, 0);
  if (m_lens) m_lens->Destroy();
}

void BoardScrollViewportClip::SetEdges(float softness) {
  if (!m_mesh) return;
  const uint32_t solid = engine::Color().Packed(), faded = engine::Color{1, 1, 1, 1 - softness}.Packed();
  const float half = m_window.height / 2;
  m_mesh->Clear();
  // From below: its edge, where it is whole, where it begins to fade, and its edge.
  for (auto [y, color] :
       {std::pair(-half, faded), {kLowerEdge - half, solid}, {half - kUpperEdge, solid}, {half, faded}}) {
    for (float side : {-0.5f, 0.5f})
      m_mesh->AddVertex({side * m_window.width, y}, {side + 0.5f, y / m_window.height + 0.5f}, color);
  }
  // Two vertices a row make three strips: 0, 1, 3 and 3, 2, 0 are the lowest.
  for (int i = 0; i < 6; i += 2) {
    m_mesh->AddTriangle(i, i + 1, i + 3);
    m_mesh->AddTriangle(i + 3, i + 2, i);
  }
}

}  // namespace board
