#pragma once
// Players' heads without the ground on which they are framed: for whoever sits in a boat or stands on a court. Their
// pictures are fetched with the events that show them, as the group "bareheads".
//
//   image->sprite = BareHead("ui_head_fox");  // null for a photograph
#include <memory>
#include <string_view>

namespace engine {
class Sprite;
}

namespace home {

std::shared_ptr<const engine::Sprite> BareHead(std::string_view picture);

}  // namespace home
