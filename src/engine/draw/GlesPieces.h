#pragma once
// What everything that paints over OpenGL ES begins with.
#include <cstddef>
#include <cstdint>
#include <string>

namespace engine {

// 0 when a shader has a mistake, which is logged under this name. Whether the two fit together is known later
// (GL_LINK_STATUS): the driver goes on meanwhile.
uint32_t LinkProgram(const std::string& vertex, const std::string& fragment, const std::string& name);
// One of the bound buffer's: so many numbers of a type, so far into each vertex. Bytes count as 0 to 1.
void SetAttribute(uint32_t index, int count, uint32_t type, size_t vertexSize, size_t offset);

}  // namespace engine
