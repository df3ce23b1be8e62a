#include "core/utils/Matrices.h"

#include <algorithm>
#include <stdexcept>

#include "core/utils/Numbers.h"

namespace core::Utils {

Matrix MirrorX(Matrix matrix) {
  for (auto& row : matrix) std::reverse(row.begin(), row.end());
  return matrix;
}

Matrix MirrorY(Matrix matrix) {
  std::reverse(matrix.begin(), matrix.end());
  return matrix;
}

Matrix RotateZ(const Matrix& matrix, int degrees) {
  if (degrees == 0 || matrix.empty()) return matrix;
  if (degrees == 180) return MirrorX(MirrorY(matrix));
  if (degrees != 90 && degrees != 270) {
    throw std::invalid_argument("Z rotation must be 0, 90, 180, or 270 degrees.");
  }
  size_t rows = matrix.size(), columns = matrix[0].size();
  Matrix turned(columns, std::vector<int>(rows));
  for (size_t row = 0; row < rows; ++row) {
    for (size_t column = 0; column < columns; ++column) {
      int value = matrix[row].at(column);
      (degrees == 90 ? turned[columns - 1 - column][row] : turned[column][rows - 1 - row]) = value;
    }
  }
  return turned;
}

Matrix TransformMatrix(const Matrix& matrix, engine::Vec3 rotation) {
  Matrix result = matrix;
  if (RoundToInt(rotation.x) % 360 != 0) result = MirrorX(std::move(result));
  if (RoundToInt(rotation.y) % 360 != 0) result = MirrorY(std::move(result));
  float z = rotation.z;
  if (std::abs(rotation.x) == 180) z = 180 - z;
  if (std::abs(rotation.y) == 180) z = 180 - z;
  return RotateZ(result, (RoundToInt(z) % 360 + 360) % 360);
}

}  // namespace core::Utils
