/*
 * Turns shader text into OpenGL programs and describes vertex layouts to the driver; a failed
 * compile travels as the number 0 from Compile through LinkProgram to the caller.
 */
#include "engine/draw/GlesPieces.h"

#include <GLES3/gl3.h>

#include "engine/base/Log.h"

namespace engine {
namespace {

GLuint Compile(GLenum kind, const std::string& source, const std::string& name) {
  GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint done = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (!done) {
    char reason[1024] = "";
    glGetShaderInfoLog(shader, sizeof(reason), nullptr, reason);
    LogError("shader " + name + ": " + reason);
    glDeleteShader(shader);
    return 0;
  }
  return shader;
}

}  // namespace

// Both shaders are compiled before either result is looked at, so mistakes in both are logged in
// one run.
uint32_t LinkProgram(const std::string& vertex, const std::string& fragment, const std::string& name) {
  const GLuint corners = Compile(GL_VERTEX_SHADER, vertex, name);
  const GLuint pixels = Compile(GL_FRAGMENT_SHADER, fragment, name);
  GLuint program = 0;
  if (corners && pixels) {
    program = glCreateProgram();
    glAttachShader(program, corners);
    glAttachShader(program, pixels);
    glLinkProgram(program);
  }
  // The driver keeps an attached shader until its program is deleted, and ignores a 0 here, so
  // this fits success and failure alike.
  glDeleteShader(corners);
  glDeleteShader(pixels);
  return program;
}

void SetAttribute(uint32_t index, int count, uint32_t type, size_t vertexSize, size_t offset) {
  glEnableVertexAttribArray(index);
  glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, GLsizei(vertexSize),
                        reinterpret_cast<const void*>(offset));
}

}  // namespace engine
