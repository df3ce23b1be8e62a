#include "engine/solid/Model.h"

#include <algorithm>
#include <array>

#include "engine/base/JsonFields.h"
#include "engine/draw/Gpu.h"

namespace engine {
namespace {

struct ModelPart {
  Vec3 box;             // its size
  float round = 0.02f;  // of the box's edges
  std::vector<Vec2> turned;
  float shade = 0;
  Vec3 at, turn;  // degrees
  Color color;
  float shine = 0.35f;
  Rect paint, ends, lid;
  float Reach() const {  // from its own middle
    float reach = std::max({box.x / 2, box.y / 2, box.z / 2, shade});
    for (const Vec2 point : turned) reach = std::max(reach, point.x);
    return reach;
  }
  FIELDS(box, round, turned, shade, at, turn, color, shine, paint, ends, lid)
};

class Builder {
 public:
  Builder(const ModelPart& part, float modelReach)
      : m_part(part), m_turn(Quat::Euler(part.turn)), m_color(part.color.WithAlpha(part.shine).Packed()) {
    m_around =
        std::clamp(int(75 * std::sqrt(part.Reach() / modelReach)), 16, 48);  // small ones need fewer corners
  }

  // The faces' grids, drawn in to an inner box and pushed out again by the radius: soft edges everywhere.
  void AddBox(Vec3 size, float radius) {
    const std::array<float, 3> half{size.x / 2, size.y / 2, size.z / 2};
    radius = std::clamp(radius, 0.001f, std::min({half[0], half[1], half[2]}));
    constexpr float kAlong[] = {0, 0.3f, 0.65f, 1, 1, 0.65f, 0.3f, 0};  // how far out of the rounded edge
    constexpr int kLines = 8;
    const auto line = [&](int i, float whole) {
      const float inner = whole - radius, out = inner + radius * (1 - kAlong[i]);
      return i < kLines / 2 ? -out : out;
    };
    for (size_t axis = 0; axis < 3; ++axis) {
      for (const float side : {-1.f, 1.f}) {
        const size_t across = (axis + 1) % 3, up = (axis + 2) % 3;
        const int first = Count();
        for (int i = 0; i < kLines; ++i) {
          for (int j = 0; j < kLines; ++j) {
            std::array<float, 3> p{}, core{};
            p[axis] = half[axis] * side;
            p[across] = line(i, half[across]);
            p[up] = line(j, half[up]);
            for (size_t k = 0; k < 3; ++k) core[k] = std::clamp(p[k], radius - half[k], half[k] - radius);
            const Vec3 middle(core[0], core[1], core[2]);
            const Vec3 normal = (Vec3(p[0], p[1], p[2]) - middle).Normalized();
            const Vec3 place = middle + normal * radius;
            const Rect& sheet = axis == 0 ? m_part.ends : axis == 1 ? m_part.lid : m_part.paint;
            const Vec2 way = axis == 0   ? Vec2{place.z / size.z, place.y / size.y}
                             : axis == 1 ? Vec2{place.x / size.x, place.z / size.z}
                                         : Vec2{place.x / size.x, place.y / size.y};
            Add(place, normal, normal, On(sheet.IsEmpty() ? m_part.paint : sheet, way + Vec2{0.5f, 0.5f}));
          }
        }
        AddGrid(first, kLines, kLines, side > 0);
      }
    }
  }

  // What a potter makes. Each stretch of the profile has its own edge, unless the next one goes on almost as it does.
  void AddTurned(std::vector<Vec2> line) {
    constexpr float kSmooth = 0.6f;  // the cosine between two stretches up to which they look like one
    for (const Vec2 point : line) {
      m_low.y = std::min(m_low.y, point.y);
      m_high = {std::max(m_high.x, point.x), std::max(m_high.y, point.y)};
    }
    if (line.front().x > 0) line.insert(line.begin(), {0, line.front().y});
    if (line.back().x > 0) line.push_back({0, line.back().y});
    const auto outwards = [&](size_t i) {  // of the stretch that begins there
      const Vec2 way = line[i + 1] - line[i];
      return Vec2{way.y, -way.x} / std::max(way.Length(), 1e-6f);
    };
    const auto rim = [](Vec2 a, Vec2 b) {  // both stretches get a line of the same width
      const float sharp = std::max(1 + Dot(a, b), 0.6f);
      return (a + b) / sharp;
    };
    for (size_t i = 0; i + 1 < line.size(); ++i) {
      const Vec2 own = outwards(i);
      const Vec2 before = i > 0 ? outwards(i - 1) : own, after = i + 2 < line.size() ? outwards(i + 1) : own;
      const int first = Count();
      const bool isLid = std::abs(own.y) > 0.9f;
      AddRing(line[i], Dot(before, own) > kSmooth ? before + own : own, rim(before, own), isLid);
      AddRing(line[i + 1], Dot(after, own) > kSmooth ? after + own : own, rim(after, own), isLid);
      AddGrid(first, 2, m_around + 1, true);
    }
  }

  void AddShade(float radius) {
    constexpr int kRings = 8;
    for (int ring = 0; ring <= kRings; ++ring) {
      const float in = float(ring) / kRings;
      AddRing({radius * (1 - in), 0}, {0, 1}, {}, true);
      for (int i = 0; i <= m_around; ++i)
        mesh.vertices[mesh.vertices.size() - 1 - size_t(i)].cover = in * in * (3 - 2 * in);
    }
    AddGrid(0, kRings + 1, m_around + 1, true);
  }

  SolidMesh mesh;

 private:
  int Count() const { return int(mesh.vertices.size()); }
  void Add(Vec3 position, Vec3 normal, Vec3 rim, Vec2 paint) {
    mesh.vertices.push_back({m_turn * position + m_part.at, m_turn * normal, m_color, paint, m_turn * rim});
  }
  // A point of a part of the sheet, from its lower left corner. What lies beside it stays out.
  static Vec2 On(const Rect& sheet, Vec2 way) {
    constexpr float kParts = 8, kRim = 0.02f;
    if (sheet.IsEmpty()) return {-1, -1};
    const Vec2 in{kRim + (1 - 2 * kRim) * way.x, kRim + (1 - 2 * kRim) * way.y};
    return {(sheet.x + sheet.width * in.x) / kParts, 1 - (sheet.y + sheet.height * (1 - in.y)) / kParts};
  }
  // Paint goes once around, and lies flat on what is a lid.
  void AddRing(Vec2 point, Vec2 outwards, Vec2 rim, bool isLid) {
    for (int i = 0; i <= m_around; ++i) {
      const float share = float(i) / float(m_around), angle = share * 6.2831853f;
      const float c = std::cos(angle), s = std::sin(angle);
      const float high = (point.y - m_low.y) / std::max(m_high.y - m_low.y, 1e-4f);
      const float wide = point.x / std::max(m_high.x, 1e-4f) * 0.5f;
      const Vec2 paint =
          isLid ? On(m_part.lid, {0.5f + c * wide, 0.5f + s * wide}) : On(m_part.paint, {share, high});
      Add({c * point.x, point.y, s * point.x}, Vec3(c * outwards.x, outwards.y, s * outwards.x).Normalized(),
          Vec3(c * rim.x, rim.y, s * rim.x), paint);
    }
  }
  void AddGrid(int first, int rows, int columns, bool isOutside) {
    for (int row = 0; row + 1 < rows; ++row) {
      for (int column = 0; column + 1 < columns; ++column) {
        const int a = first + row * columns + column, b = a + columns;
        const std::array<int, 6> out{a, b, a + 1, a + 1, b, b + 1}, in{a, a + 1, b, a + 1, b + 1, b};
        for (int corner : isOutside ? out : in) mesh.triangles.push_back(uint16_t(corner));
      }
    }
  }

  const ModelPart& m_part;
  Quat m_turn;
  uint32_t m_color;
  int m_around = 0;                       // corners of a ring
  Vec2 m_low{0, 1e6f}, m_high{0, -1e6f};  // of the profile
};

void Append(SolidMesh& whole, const SolidMesh& part) {
  const size_t first = whole.vertices.size();
  whole.vertices.insert(whole.vertices.end(), part.vertices.begin(), part.vertices.end());
  for (uint16_t corner : part.triangles) whole.triangles.push_back(uint16_t(corner + first));
}

}  // namespace

std::shared_ptr<const Model> Model::Decode(std::string_view name, std::string_view bytes) {
  const Json json = Json::Parse(bytes, name);
  std::vector<ModelPart> parts;
  FromJson(json, parts);
  SolidMesh mesh;
  float reach = 1e-6f;
  for (const ModelPart& part : parts) reach = std::max(reach, part.at.Length() + part.Reach());
  for (const ModelPart& part : parts) {
    Builder builder(part, reach);
    if (part.shade > 0) {
      builder.AddShade(part.shade);
    } else if (part.turned.size() > 1) {
      builder.AddTurned(part.turned);
    } else {
      builder.AddBox(part.box, part.round);
    }
    Append(mesh, builder.mesh);
    if (mesh.vertices.size() > 0xFFFF) FailField(json, "this model has too many parts");
  }
  return std::make_shared<Model>(std::move(mesh));
}

Model::Model(SolidMesh mesh) : m_mesh(std::move(mesh)) {
  if (!m_mesh.vertices.empty()) m_bounds = {m_mesh.vertices[0].position, m_mesh.vertices[0].position};
  for (const SolidVertex& vertex : m_mesh.vertices)
    m_bounds = Around(m_bounds, Box{vertex.position, vertex.position});
}

Model::~Model() {
  if (m_shape && m_session == Gpu::Session()) Gpu::Get().FreeShape(m_shape);
}

uint32_t Model::GpuShape() const {
  if (!m_shape || m_session != Gpu::Session()) {
    m_session = Gpu::Session();
    m_shape = Gpu::Get().CreateShape(m_mesh);
  }
  return m_shape;
}

}  // namespace engine
