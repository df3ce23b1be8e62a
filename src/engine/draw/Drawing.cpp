/*
 * Settles the order of what is drawn, makes a CameraFrame for each camera at least a pixel wide
 * and high, followed by its running overlays, and paints them in one of two ways. With no passes
 * added, each camera's objects are collected into a Shot, and the window is painted only when the
 * shots call for it beside those painted last. With passes, everything is painted straight away in
 * each frame. Target 0 stands for the window, and Begin leads it to a smaller page while the
 * resolution isn't 1, so ShowSmallPage has to come after the last painting.
 */
#include "engine/draw/Drawing.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guard.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CameraPass.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Painted.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SolidPainter.h"
#include "engine/draw/Veils.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/window/Window.h"

namespace engine {
namespace {

// Not owned: the destructor of a CameraPass takes its entries out, so no pointer here outlives its
// pass.
struct AddedPass {
  CameraPass::Stage stage;
  CameraPass* pass;
};
std::vector<AddedPass> s_passes;
Drawing::Counts s_counts;

// What one camera shows.
struct Shot {
  Affine toView;
  uint32_t target = 0;
  Rect area;
  bool clears = false;
  Color background;
  DrawList list;
  Veils veils;
  bool LooksLike(const Shot& other) const {  // but for what lies behind its veils
    return toView == other.toView && target == other.target && area == other.area && clears == other.clears &&
           background == other.background && list.ShowsSameAs(other.list);
  }
};

// The last frame that was drawn.
struct Shown {
  std::vector<Shot> shots;  // at least as many as the count, for their memory
  size_t count = 0;
  // 0 when there is nothing to compare with: DrawFrame returns early without a session, so 0 never
  // equals the current one.
  uint32_t session = 0;
  uint64_t gpuChanges = 0, materialChanges = 0;
};
Shown& LastShown() {
  static Shown& shown = *new Shown;
  return shown;
}
bool s_hasChanged = false;

constexpr double kLongestKept = 1.5;  // seconds
double s_keepsUntil = 0;              // at the latest
uint64_t s_keepsFrame = 0;            // and beyond this one: what comes into being in it is seen after it
// When asked in frame 10, s_keepsFrame is 11, so frame 12 is the first in which sheets that are
// all there end the wait. Past s_keepsUntil it ends in any case. Ending it writes 0, so it stays
// over until it is asked for again.
bool KeepsPicture() {
  const auto isThere = [] { return Time::Frame() > s_keepsFrame && AreSheetsHere(); };
  if (s_keepsUntil > 0 && (Time::Real() > s_keepsUntil || isThere())) s_keepsUntil = 0;
  return s_keepsUntil > 0;
}

// Rounds the edges, not the size, so neighbours still touch: 0 to 10.4 and 10.4 to 20.8 become 0
// to 10 and 10 to 21. A rounded width of 10 would end the second at 20.
Gpu::Area ToPixels(const Rect& rect) {
  const int x = int(std::lround(rect.x)), y = int(std::lround(rect.y));
  return {x, y, int(std::lround(rect.Right())) - x, int(std::lround(rect.Top())) - y};
}

float s_resolution = 1;

Vec2 PageSize() {  // in pixels that are drawn
  const Vec2 window = Window::Size();
  return s_resolution == 1 ? window
                           : Vec2{std::round(window.x * s_resolution), std::round(window.y * s_resolution)};
}

// Resized at each call, so it follows a change of the window or of the resolution.
RenderTexture& SmallPage() {
  static std::shared_ptr<RenderTexture>& page = *new std::shared_ptr<RenderTexture>;
  const Vec2 size = PageSize();
  if (!page) page = RenderTexture::Create(int(size.x), int(size.y));
  page->Resize(int(size.x), int(size.y));
  return *page;
}

// Painting that went to the Gpu's own Begin with 0 would miss the small page.
void Begin(uint32_t target, const Gpu::Area& area) {
  Gpu::Get().Begin(target || s_resolution == 1 ? target : SmallPage().GpuTarget(), area);
}

// Begin picks the small page as the source, and the copy stretches it: at 0.5, a page of 540 by
// 960 fills a window of 1080 by 1920.
void ShowSmallPage() {
  if (s_resolution == 1) return;
  const Vec2 window = Window::Size(), page = PageSize();
  Begin(0, {0, 0, int(page.x), int(page.y)});
  Gpu::Get().CopyViewport(0, int(window.x), int(window.y));
}

// Returns whether the stage has a pass at all, even one that failed: DrawWithPasses then still
// leaves out its own drawing of the objects.
bool RunPasses(CameraPass::Stage stage, CameraFrame& frame) {
  bool any = false;
  for (size_t i = 0; i < s_passes.size(); ++i) {
    if (s_passes[i].stage != stage) continue;
    any = true;
    Guarded("camera pass", [&] { s_passes[i].pass->Run(frame); });
  }
  return any;
}

// What is drawn onto a texture is often looked at only once: it waits for its sheets.
class SheetsFor {
 public:
  // For the window the setting stays as it was; for a texture it is off until the scope ends.
  // Collecting needs this as well as painting, as DrawOrder holds back renderers whose sheets are
  // on the way only while it is on.
  explicit SheetsFor(uint32_t target) : m_before(LetSheetsComeLater(!target && DoSheetsComeLater())) {}
  ~SheetsFor() { LetSheetsComeLater(m_before); }
  SheetsFor(const SheetsFor&) = delete;

 private:
  const bool m_before;
};

void Collect(DrawList& list, const Camera& camera, const Rect& area, const ObjectFilter& filter,
             Veils* veils = nullptr) {
  // The view is twice orthographicSize high: 1080 pixels at a size of 5 make 108 pixels per unit.
  // The lower bound keeps a size of 0 from dividing by zero.
  list.Start(camera.View(), area.height / std::max(2 * camera.orthographicSize, 1e-6f), veils);
  s_counts.renderers += DrawOrder::Draw(list, filter, camera.cullingMask);
  s_counts.drawCalls += list.BatchCount();
  s_counts.triangles += list.TriangleCount();
}

Painted* s_painted = nullptr;  // while it is counted

int DrawCounted(DrawList& list, const Affine& toView, const Rect& area, const Rect& within) {
  const Vec2 page = PageSize();
  // The last argument is the area's share of the page: 540 by 960 on 1080 by 1920 gives 0.25.
  if (s_painted) s_painted->Add(list, toView, double(area.width) * area.height / (double(page.x) * page.y));
  const int holes = Gpu::Get().Draw(list, toView, ToPixels(within));
  list.KeepOnChip();
  return holes;
}

// A camera whose picture has no gap hides what others have drawn there before.
void ForgetCovered(std::vector<Shot>& shots, size_t count) {
  // Only exactly the same target and area count as covered. The loop ends at count, as the vector
  // may hold older shots beyond it.
  for (size_t i = 1; i < count; ++i) {
    if (!shots[i].list.HidesAll()) continue;
    for (size_t below = 0; below < i; ++below) {
      if (shots[below].target == shots[i].target && shots[below].area == shots[i].area)
        shots[below].list.Forget();
    }
  }
}

void ClearPage(uint32_t target, Vec2 size) {
  Begin(target, {0, 0, int(size.x), int(size.y)});
  Gpu::Get().Clear({0, 0, 0, 1});
}

// What cameras draw onto: a texture, the window, or a smaller picture of the window.
struct Page {
  uint32_t target = 0;
  Vec2 scale{1, 1};

  void Clear() const { ClearPage(target, PageSize() * scale); }
  void Clear(const Shot& shot) const {
    Begin(target, ToPixels(AreaOf(shot)));
    Gpu::Get().Clear(shot.background);
  }
  void Draw(const Shot& shot, DrawList& list) const {
    const Rect area = AreaOf(shot);
    Begin(target, ToPixels(area));
    s_counts.holes += DrawCounted(list, shot.toView, area, area);
  }

 private:
  Rect AreaOf(const Shot& shot) const {
    // A picture of 270 by 480 for a page of 1080 by 1920 has a scale of 0.25, so an area at (0,
    // 960) of 1080 by 960 lands at (0, 240) with 270 by 240.
    const Vec2 low = shot.area.Min() * scale, size = shot.area.Size() * scale;
    return {low.x, low.y, size.x, size.y};
  }
};

// These come before the window, whose cameras may show the textures. Shots with a target are
// collected without veils, so their one list is all there is to draw.
void DrawTextures(std::span<Shot> shots) {
  for (Shot& shot : shots) {
    if (!shot.target) continue;
    const SheetsFor sheets(shot.target);
    const Page page{shot.target};
    if (shot.clears) page.Clear(shot);
    page.Draw(shot, shot.list);
  }
}

// A list on its way to the window, or to the picture of what lies behind a veil.
struct Layer {
  // Refers into the shots, which must not be moved or resized while layers are in use.
  const Shot& shot;
  DrawList& list;
  bool isFirst;  // of its camera's
  Page page;
};

// Each veil claims all layers that no veil has claimed yet, those of earlier cameras too. With
// camera A without a veil and B with one, A's list and B's first go to the veil's picture, and B's
// last goes to the window.
std::vector<Layer> LayersOf(std::span<Shot> shots) {
  const Vec2 window = PageSize();
  std::vector<Layer> layers;
  size_t open = 0;  // the first of those over which no veil lies yet
  for (Shot& shot : shots) {
    if (shot.target) continue;
    bool isFirst = true;
    for (auto& [list, picture] : shot.veils.All()) {
      layers.push_back({shot, list, std::exchange(isFirst, false), {}});
      const Vec2 scale{float(picture->Width()) / window.x, float(picture->Height()) / window.y};
      for (; open < layers.size(); ++open) layers[open].page = {picture->GpuTarget(), scale};
    }
    layers.push_back({shot, shot.list, isFirst, {}});
  }
  return layers;
}

// Of two frames with the same cameras.
struct Likeness {
  bool inFront = true, behindVeils = true;
  Likeness(std::span<const Shot> shots, std::span<const Shot> others) {
    bool isInFront = true;
    // From the front backwards. Shots down to and including the first with a veil count as in
    // front, as their own lists lie over it. With a veil in the middle one of three, a change in
    // the rearmost list only touches behindVeils. Textures count as in front wherever they stand.
    for (size_t i = shots.size(); i-- > 0;) {
      const Shot &shot = shots[i], &other = others[i];
      (isInFront || shot.target ? inFront : behindVeils) &= shot.LooksLike(other);
      behindVeils &= shot.veils.ShowSameAs(other.veils);
      isInFront &= shot.veils.IsEmpty();
    }
  }
};

// What moves behind a veil is painted so many times a second; when something comes or goes there, it is at once.
constexpr double kBehindSeconds = 1 / 10.0;
struct BehindVeils {
  uint64_t things = 0;
  double paintedAt = 0;
  bool isLate = false;  // it has moved since
} s_behind;

uint64_t ThingsBehind(std::span<const Shot> shots) {
  uint64_t things = Gpu::Session();
  for (const Shot& shot : shots) things = shot.veils.Things(things);
  return things;
}

// Painted at 3.00 and moved at 3.04, it waits until 3.10, unless the things there are different
// ones.
bool IsBehindDue(std::span<const Shot> shots) {
  return Time::Real() - s_behind.paintedAt >= kBehindSeconds || ThingsBehind(shots) != s_behind.things;
}

void DrawWindow(std::span<Shot> shots, bool isBehindDue) {
  if (isBehindDue) s_behind = {ThingsBehind(shots), Time::Real()};
  const Page* open = nullptr;
  std::vector<Layer> layers = LayersOf(shots);
  // No camera paints onto the window, so it turns black.
  if (layers.empty()) Page().Clear();
  for (Layer& layer : layers) {
    const Page& page = layer.page;
    // The veil's picture keeps what was painted there before.
    if (page.target && !isBehindDue) {
      layer.list.KeepOnChip();
      continue;
    }
    // Neighbouring layers on one page share a single clearing; another one would wipe out those
    // already painted.
    if (!open || open->target != page.target) page.Clear();
    open = &page;
    if (layer.isFirst && layer.shot.clears) page.Clear(layer.shot);
    page.Draw(layer.shot, layer.list);
  }
}

}  // namespace

// ---------------------------------------------------------------- passes

CameraPass::~CameraPass() { Remove(this); }

void CameraPass::Add(Stage stage, CameraPass* pass) { s_passes.push_back({stage, pass}); }

void CameraPass::Remove(CameraPass* pass) {
  std::erase_if(s_passes, [pass](const AddedPass& each) { return each.pass == pass; });
}

CameraFrame::CameraFrame(const Camera& camera)
    : camera(camera), isOverlay(camera.type == CameraType::Overlay), m_toView(camera.ToView()) {
  const Camera* base = camera.BaseCamera();
  // An overlay draws onto whatever its base does.
  m_target = base && base->target ? base->target->GpuTarget() : 0;
  const Rect pixels = camera.PixelRect();
  const float scale = m_target ? 1 : s_resolution;
  const Gpu::Area area =
      ToPixels({pixels.x * scale, pixels.y * scale, pixels.width * scale, pixels.height * scale});
  // Whole numbers from here on, so rounding again in ToPixels changes nothing.
  m_area = {float(area.x), float(area.y), float(area.width), float(area.height)};
}

void CameraFrame::DrawObjects(const ObjectFilter& filter) {
  static DrawList& list = *new DrawList;  // keeps its memory from frame to frame
  const SheetsFor sheets(m_target);
  Collect(list, camera, m_area, filter);
  // The clip is a fraction of the area: in one 800 wide, an x and a width of 0.5 give the right
  // half. It limits the painting only; what lies outside is still collected and counted.
  const Rect& clip = filter.clip;
  const Rect within{m_area.x + clip.x * m_area.width, m_area.y + clip.y * m_area.height,
                    clip.width * m_area.width, clip.height * m_area.height};
  Begin(m_target, ToPixels(m_area));
  s_counts.holes += DrawCounted(list, m_toView, m_area, within);
}

void CameraFrame::CopyTo(RenderTexture& copy) {
  const uint32_t to = copy.GpuTarget();
  Begin(m_target, ToPixels(m_area));
  Gpu::Get().CopyViewport(to, copy.Width(), copy.Height());
}

// The material reads the picture that it paints over, so it gets a copy. One texture serves all
// cameras in turn, resized for each.
void CameraFrame::Filter(const Material& material) {
  static std::shared_ptr<RenderTexture>& before = *new std::shared_ptr<RenderTexture>;
  const int width = int(m_area.width), height = int(m_area.height);
  if (!before) before = RenderTexture::Create(width, height);
  before->Resize(width, height);
  CopyTo(*before);
  DrawList list;
  list.Start({-1, -1, 2, 2}, m_area.height / 2);
  const Vertex corners[] = {{{-1, -1}, {0, 0}}, {{-1, 1}, {0, 1}}, {{1, 1}, {1, 1}}, {{1, -1}, {1, 0}}};
  list.AddQuads(corners, *before, &material);
  Begin(m_target, ToPixels(m_area));
  Gpu::Get().Draw(list, {}, ToPixels(m_area));
}

Vec2 CameraFrame::PixelSize() const { return m_area.Size(); }

// ---------------------------------------------------------------- the frame

void Drawing::DrawFrame() {
  // Before the way out, so that HasChanged says no when there is no window.
  s_hasChanged = false;
  if (!Gpu::Session()) return;
  s_counts = {};
  DrawOrder::Settle();
  std::vector<CameraFrame> frames;  // overlays follow their base
  for (const Camera* camera : Camera::All()) {
    const CameraFrame base(*camera);
    if (base.PixelSize().x < 1 || base.PixelSize().y < 1) continue;
    frames.push_back(base);
    for (const auto& overlay : camera->stack) {
      if (overlay && overlay->IsRunning() && overlay->type == CameraType::Overlay) {
        frames.push_back(CameraFrame(*overlay));
      }
    }
  }
  if (s_passes.empty()) {
    DrawIfChanged(frames);
  } else {
    DrawWithPasses(frames);
  }
  Texture::SendOneAhead();
}

// Two sets of shots take turns, so both keep their memory. A frame that doesn't paint the window
// leaves the shown set alone, and the next comparison is still with what the window holds.
void Drawing::DrawIfChanged(const std::vector<CameraFrame>& frames) {
  static std::vector<Shot>& shots = *new std::vector<Shot>;
  Shown& shown = LastShown();
  if (shots.size() < frames.size()) shots.resize(frames.size());
  Veils::StartFrame(PageSize());
  for (size_t i = 0; i < frames.size(); ++i) {
    const Camera& camera = frames[i].camera;
    Shot& shot = shots[i];
    shot.toView = frames[i].m_toView;
    shot.target = frames[i].m_target;
    shot.area = frames[i].m_area;
    shot.clears = camera.clears && !frames[i].isOverlay;
    shot.background = camera.background;
    shot.veils.Start();
    // Veils are only for a camera as large as the page whose sideways axis stays level.
    const bool mayBeVeiled = !shot.target && shot.area.Size() == PageSize() && shot.toView.right.y == 0;
    const SheetsFor sheets(shot.target);
    Collect(shot.list, camera, shot.area, {}, mayBeVeiled ? &shot.veils : nullptr);
  }
  ForgetCovered(shots, frames.size());
  Gpu& gpu = Gpu::Get();
  const std::span drawn = std::span(shots).first(frames.size());
  // Equal lists aren't enough: a new session or a moved counter calls for painting too. The equal
  // count also lets Likeness go by index.
  const bool mayBeSame = shown.count == frames.size() && shown.session == Gpu::Session() &&
                         shown.gpuChanges == gpu.Changes() && shown.materialChanges == Material::Changes();
  bool isFrontSame = false, isBehindSame = false;
  if (mayBeSame) {
    const Likeness likeness(drawn, shown.shots);
    isFrontSame = likeness.inFront;
    // If the front was painted while the back wasn't due, the shown lists are newer than the
    // veils' pictures and would compare as equal. isLate keeps the back waiting for its turn.
    isBehindSame = likeness.behindVeils && !s_behind.isLate;
  }
  const bool isBehindDue = !isBehindSame && IsBehindDue(drawn);
  if (isFrontSame && !isBehindDue) return;
  DrawTextures(drawn);
  // The textures are painted by now, but the shown shots stay as they are, so the difference is
  // still found once the wait is over.
  if (KeepsPicture()) return;
  DrawWindow(drawn, isBehindDue);
  s_behind.isLate = !isBehindSame && !isBehindDue;
  ShowSmallPage();
  s_hasChanged = true;
  shots.swap(shown.shots);
  shown.count = frames.size();
  shown.session = Gpu::Session();
  // Read after painting, so that changes made by the painting itself don't bring on another one.
  shown.gpuChanges = gpu.Changes();
  shown.materialChanges = Material::Changes();
}

void Drawing::DrawWithPasses(std::vector<CameraFrame>& frames) {
  using Stage = CameraPass::Stage;
  s_hasChanged = true;
  // The shown shots are no longer what the window holds, so the first frame without passes must
  // not be compared with them.
  DrawAnew();
  ClearPage(0, PageSize());
  for (size_t i = 0; i < frames.size();) {
    CameraFrame& base = frames[i];
    if (base.camera.clears) {
      Begin(base.m_target, ToPixels(base.m_area));
      Gpu::Get().Clear(base.camera.background);
    }
    // The base comes first, then its overlays, each through these three stages. AfterAll runs
    // once, with the base's frame.
    do {
      RunPasses(Stage::BeforeObjects, frames[i]);
      if (!RunPasses(Stage::Objects, frames[i])) frames[i].DrawObjects();
      RunPasses(Stage::AfterObjects, frames[i]);
    } while (++i < frames.size() && frames[i].isOverlay);
    RunPasses(Stage::AfterAll, base);
  }
  ShowSmallPage();
}

bool Drawing::HasChanged() { return s_hasChanged; }
void Drawing::SetDetail(const Detail& detail) {
  s_resolution = detail.resolution;
  SolidPainter::Samples = detail.samples;
  DrawAnew();
}
void Drawing::DrawAnew() {
  LastShown().session = 0;
  // Without this, the pictures behind veils could still wait for their tenth of a second.
  s_behind = {};
}

Picture Drawing::Capture() {
  if (!Gpu::Session()) return {};
  if (Loop::Parts().layout) Guarded("layout", Loop::Parts().layout);  // a task may have changed something
  DrawAnew();
  DrawFrame();
  // The window's size, not the page's, as ShowSmallPage has stretched the picture by then.
  const Vec2 page = Window::Size();
  Picture picture = ReadPicture(0, {0, 0, int(page.x), int(page.y)});
  for (Picture::Pixel& pixel : picture.Pixels()) pixel.a = 255;
  return picture;
}

Drawing::Counts Drawing::LastFrame() { return s_counts; }

Painted CountPainted() {
  Painted painted;
  // Points to a local, so it must be null again before the return. DrawAnew makes an unchanged
  // frame count too.
  s_painted = &painted;
  Drawing::DrawAnew();
  Drawing::DrawFrame();
  s_painted = nullptr;
  painted.Sort();
  return painted;
}

void KeepPictureUntilSheetsAreHere() {
  if (!DoSheetsComeLater()) return;
  s_keepsUntil = Time::Real() + kLongestKept;
  s_keepsFrame = Time::Frame() + 1;
}

}  // namespace engine
