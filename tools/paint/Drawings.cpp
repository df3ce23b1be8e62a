/*
 * Turns the text of an SVG drawing into sprites and paints them with librsvg. ReadDrawings first
 * writes borrowed parts and pictures into the text, then makes a text for each named group, or one
 * for the whole file. DrawSvg later needs only such a text, its id and the size of the page. The
 * texts are searched as plain strings, not as XML, so links and attributes are found only in the
 * very spelling that the code looks for, with double quotes.
 */
#include "paint/Drawings.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "paint/Fingerprint.h"
#include "paint/SvgParts.h"

namespace pack {
namespace {

struct Release {
  void operator()(RsvgHandle* svg) const { g_object_unref(svg); }
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* pen) const { cairo_destroy(pen); }
};
template <class T>
using Owned = std::unique_ptr<T, Release>;

// Takes null too, for failures without a reason. The message is copied first, as clearing the
// error frees it.
[[noreturn]] void Fail(GError* error) {
  const std::string reason = error ? error->message : "it can't be drawn";
  g_clear_error(&error);
  throw std::runtime_error(reason);
}

Owned<RsvgHandle> Parse(const std::string& text) {
  GError* error = nullptr;
  Owned<RsvgHandle> svg(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error));
  if (!svg) Fail(error);
  return svg;
}

constexpr std::string_view kLink = "href=\"", kPartsStart = "<defs data-from=\"", kPartsEnd = "\"/>";
constexpr std::string_view kIconEnding = ".webp", kDrawingEnding = ".svg";

// Each link to a file with that ending becomes what `shown` makes of its name. Editors also write names of files where
// nothing is shown.
template <class Shown>
std::string WithLinked(const std::string& svg, std::string_view ending, Shown shown) {
  std::string result;
  size_t from = 0;
  // `from` is where the text not yet copied begins, `end` where the search goes on. A link with
  // another ending moves only `end`, so it is copied unchanged with the next piece. The link
  // \"1f353.webp\" calls `shown` with 1f353; its closing quote stays in the source and is copied
  // later.
  for (size_t end = 0; (end = svg.find(kLink, end)) != std::string::npos;) {
    const size_t link = end + kLink.size();
    end = svg.find('"', link);
    const std::string_view file = std::string_view(svg).substr(link, end - link);
    if (end == std::string::npos || !file.ends_with(ending)) continue;
    result.append(svg, from, link - from) +=
        "data:image/" + shown(std::filesystem::path(file).stem().string());
    from = end;
  }
  return result.append(svg, from);
}

// Drawings that borrow from each other in a ring are found by their depth alone. The first has
// depth 0, so nine may be nested, and the tenth throws.
constexpr int kDeepest = 8;

// The parts that it takes from other drawings lie among its own.
std::string WithParts(std::string svg, const FindDrawing& findDrawing, int depth = 0) {
  if (depth > kDeepest) throw std::runtime_error("it takes parts from itself");
  for (size_t at = 0; (at = svg.find(kPartsStart, at)) != std::string::npos;) {
    const size_t name = at + kPartsStart.size(), end = svg.find(kPartsEnd, name);
    if (end == std::string::npos) throw std::runtime_error("data-from stands alone in its defs");
    const std::string other = WithParts(findDrawing(svg.substr(name, end - name)), findDrawing, depth + 1);
    // Only what lies between the other drawing's opening svg tag and its last closing one is
    // taken. Within defs it isn't drawn until something uses it.
    const size_t from = other.find('>', other.find("<svg")) + 1;
    const std::string parts = "<defs>" + other.substr(from, other.rfind("</svg>") - from) + "</defs>";
    svg.replace(at, end + kPartsEnd.size() - at, parts);
    // The recursion has already filled in what these parts take from others, so the search goes on
    // behind them.
    at += parts.size();
  }
  return svg;
}

// Icons and other drawings lie in the text itself from now on: nothing is read while it is drawn.
std::string WithPictures(const std::string& svg, Icons& icons, const FindDrawing& findDrawing, int depth = 0) {
  if (depth > kDeepest) throw std::runtime_error("it shows itself");
  // Parts come first, as they may bring links to icons and drawings of their own. A shown drawing
  // gets its pictures before it becomes Base64, since no link could be found in it afterwards.
  const std::string withIcons = WithLinked(WithParts(svg, findDrawing), kIconEnding,
                                           [&](const std::string& numbers) { return icons.InText(numbers); });
  return WithLinked(withIcons, kDrawingEnding, [&](const std::string& name) {
    return "svg+xml;base64," + Base64(WithPictures(findDrawing(name), icons, findDrawing, depth + 1));
  });
}

// The value of that attribute of a tag; empty without.
std::string Attribute(std::string_view tag, const std::string& name) {
  // The space in front keeps \"id\" from being found within \"data-id\".
  const std::string start = " " + name + "=\"";
  const size_t at = tag.find(start);
  if (at == std::string_view::npos) return {};
  tag.remove_prefix(at + start.size());
  return std::string(tag.substr(0, tag.find('"')));
}

struct Group {
  std::string id;
  Slice slice;
};

Slice SliceOf(std::string_view tag) {
  const std::string text = Attribute(tag, "data-slice");
  Slice slice;
  if (!text.empty() &&
      std::sscanf(text.c_str(), "%f %f %f %f", &slice.left, &slice.bottom, &slice.right, &slice.top) != 4)
    throw std::runtime_error("data-slice has four lengths");
  return slice;
}

// The groups with an id that lie directly in the drawing.
std::vector<Group> TopGroups(std::string_view svg) {
  std::vector<Group> groups;
  int depth = 0;
  for (size_t at = 0; (at = svg.find('<', at)) != std::string_view::npos;) {
    const std::string_view close = svg.substr(at).starts_with("<!--") ? "-->" : ">";
    const size_t end = std::min(svg.find(close, at), svg.size());
    const std::string_view tag = svg.substr(at, end - at);
    at = end;
    if (tag.starts_with("<!") || tag.starts_with("<?")) continue;
    if (tag.starts_with("</")) {
      --depth;
      continue;
    }
    if (depth == 1 && tag.size() > 2 && tag[1] == 'g' && std::isspace(uint8_t(tag[2]))) {
      if (std::string id = Attribute(tag, "id"); !id.empty()) groups.push_back({id, SliceOf(tag)});
    }
    depth += !tag.ends_with('/');
  }
  return groups;
}

RsvgRectangle FrameOf(RsvgHandle& svg) {
  gboolean hasWidth, hasHeight, hasFrame;
  RsvgLength width, height;
  RsvgRectangle frame;
  rsvg_handle_get_intrinsic_dimensions(&svg, &hasWidth, &width, &hasHeight, &height, &hasFrame, &frame);
  if (!hasFrame || frame.width <= 0 || frame.height <= 0) throw std::runtime_error("it has no viewBox");
  return frame;
}

engine::Vec2 SizeOf(const std::string& svg) {
  const RsvgRectangle frame = FrameOf(*Parse(svg));
  return {float(frame.width), float(frame.height)};
}

Canvas ToCanvas(cairo_surface_t& surface) {
  Canvas canvas(cairo_image_surface_get_width(&surface), cairo_image_surface_get_height(&surface));
  const unsigned char* rows = cairo_image_surface_get_data(&surface);
  const int stride = cairo_image_surface_get_stride(&surface);
  for (int y = 0; y < canvas.height; ++y) {
    for (int x = 0; x < canvas.width; ++x) {
      uint32_t argb;
      // Cairo keeps a pixel as one 32-bit number in the machine's own byte order, with alpha
      // already multiplied in, so the shares fit a Pixel as they are. 0x80400000 gives alpha 128 /
      // 255 and red 64 / 255. Rows may be longer than their pixels, hence the stride.
      std::memcpy(&argb, rows + y * stride + x * 4, 4);
      auto share = [argb](int shift) { return float(argb >> shift & 255) / 255; };
      canvas.At(x, y) = {share(16), share(8), share(0), share(24)};
    }
  }
  return canvas;
}

// On paper of that size, which the whole drawing fills.
Canvas Render(RsvgHandle& svg, const std::string& id, double width, double height) {
  Owned<cairo_surface_t> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width)), int(std::ceil(height))));
  Owned<cairo_t> pen(cairo_create(surface.get()));
  const RsvgRectangle paper{0, 0, width, height};
  GError* error = nullptr;
  // librsvg draws the whole document for a null id; otherwise the id must begin with \"#\", as
  // ReadDrawings writes it.
  if (!rsvg_handle_render_layer(&svg, pen.get(), id.empty() ? nullptr : id.c_str(), &paper, &error))
    Fail(error);
  // Cairo may hold back drawing until the flush, and ToCanvas reads the memory directly.
  cairo_surface_flush(surface.get());
  return ToCanvas(*surface);
}

// Where on its page the part lies, and a little more: seen on a page that is much smaller.
Box WhereItIs(RsvgHandle& svg, const std::string& id, int width, int height) {
  constexpr int kSmaller = 8, kMore = 2;
  const Box seen = Visible(Render(svg, id, double(width) / kSmaller, double(height) / kSmaller));
  if (seen.width == 0) return {};
  // Back to pixels of the full page, kept within it. On a page 1000 wide, something seen at 10
  // with width 5 gives left (10 - 2) * 8 = 64 and right (10 + 5 + 2) * 8 = 136, so a width of 72.
  const int left = std::max(0, (seen.x - kMore) * kSmaller), top = std::max(0, (seen.y - kMore) * kSmaller);
  return {left, top, std::min(width, (seen.x + seen.width + kMore) * kSmaller) - left,
          std::min(height, (seen.y + seen.height + kMore) * kSmaller) - top};
}

// The same drawing with no more than what lies in the box: each of its layers takes as much memory as its whole page.
std::string CutOut(const std::string& svg, const RsvgRectangle& frame, int width, int height,
                   const Box& box) {
  // The drawing fits the page whole and centred, as SVG does by default, so the page may reach
  // beyond the frame. A frame of 100 by 50 at 0 0 on a page of 200 by 200 has scale 2 and top
  // -(100 - 50) / 2 = -25; a box at y = 50 then starts at -25 + 50 / 2 = 0, the drawing's upper
  // edge.
  const double scale = std::min(width / frame.width, height / frame.height);
  const double left = frame.x - (width / scale - frame.width) / 2,
               top = frame.y - (height / scale - frame.height) / 2;
  constexpr std::string_view kFrame = "viewBox=\"";
  const size_t at = svg.find(kFrame) + kFrame.size();
  return svg.substr(0, at) +
         engine::Format("{} {} {} {}", left + box.x / scale, top + box.y / scale, box.width / scale,
                        box.height / scale) +
         svg.substr(svg.find('"', at));
}

SvgPart PartOf(const std::string& id, std::string text) {
  // Taken before the text is moved away in the next line.
  const uint64_t version = Fingerprint(text);
  return {id, version, std::make_shared<const std::string>(std::move(text))};
}

}  // namespace

std::string Base64(const std::string& bytes) {
  gchar* text = g_base64_encode(reinterpret_cast<const guchar*>(bytes.data()), bytes.size());
  std::string result = text;
  g_free(text);
  return result;
}

std::vector<NamedDrawing> ReadDrawings(const std::string& svg, const std::string& fileName,
                                       Icons& icons, const FindDrawing& findDrawing) {
  if (svg.find("<text") != std::string::npos) throw std::runtime_error("letters must be drawn as paths");
  const std::string whole = WithPictures(svg, icons, findDrawing);
  Drawing drawing;
  // The file's own text is enough here and lacks the long data of pictures. Parts brought from
  // elsewhere lie within defs, too deep to count as sprites.
  const std::vector<Group> groups = TopGroups(svg);
  if (groups.empty()) {
    drawing.size = SizeOf(whole);
    drawing.svg = PartOf("", whole);
    return {{fileName, drawing}};
  }
  const SvgParts parts(whole);
  std::vector<NamedDrawing> drawings;
  for (const Group& group : groups) {
    drawing.svg = PartOf("#" + group.id, parts.With(group.id));
    // All groups share the file's frame, so it is parsed for its size once. `drawing` lives on
    // through the loop and carries the size to the rest, while its part and slice are set anew
    // each time.
    if (drawings.empty()) drawing.size = SizeOf(*drawing.svg.text);
    drawing.slice = group.slice;
    drawings.push_back({group.id, drawing});
  }
  return drawings;
}

// Finds only what this text names itself; DrawingFolder follows the drawings further. Names lose
// folder and ending just as in WithLinked, so \"area_owl.svg\" is listed as area_owl. Links with
// other endings, such as those to a gradient in the same file, are left out.
Borrowed FindBorrowed(const std::string& svg) {
  Borrowed borrowed{Between(svg, kPartsStart, '"'), {}};
  for (const std::string& link : Between(svg, kLink, '"')) {
    std::string name = std::filesystem::path(link).stem().string();
    if (link.ends_with(kIconEnding)) borrowed.icons.push_back(std::move(name));
    if (link.ends_with(kDrawingEnding)) borrowed.drawings.push_back(std::move(name));
  }
  return borrowed;
}

// The part must have its text by now; a drawing from a kept list may get it only in PutTexts. The
// result's left and top are in pixels of the full page.
PlacedCanvas DrawSvg(const SvgPart& part, int width, int height) {
  const Owned<RsvgHandle> svg = Parse(*part.text);
  const Box box = WhereItIs(*svg, part.id, width, height);
  // One clear pixel stands for a part where nothing can be seen.
  if (box.width == 0) return {Canvas(1, 1), 0, 0};
  // Parsed again because the cut text has another viewBox. It has the box's proportions, so the
  // piece fills its smaller paper at the same scale as on the full page.
  const Owned<RsvgHandle> piece = Parse(CutOut(*part.text, FrameOf(*svg), width, height, box));
  return {Render(*piece, part.id, box.width, box.height), box.x, box.y};
}

}  // namespace pack
