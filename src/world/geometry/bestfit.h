#pragma once

#include "engine/core/math.h"
#include "world/geometry/matrix3x3.h"

#include <span>

/// Finds the plane a x + b y + c z + d = 0 that lies closest to some points, by least squares.
class BestFit
{
public:
    using vec3 = engine::vec3;
    using vec4 = engine::vec4;
    using quat = engine::quat;
    using mat4 = engine::mat4;

    /// Finds the eigenvectors and eigenvalues of a symmetric matrix.
    class Eigen
    {
    public:
        /// In: the matrix. Out: its unit eigenvectors, as the columns of a rotation.
        Matrix3x3 Elements;
        /// The eigenvalues, once they are found.
        const vec3& Diag() const { return mDiag; }

        /// Does the four steps below. The largest eigenvalue comes first.
        void DecrSortEigenStuff();
        void Tridiagonal();
        /// False when the numbers do not settle.
        bool QLAlgorithm();
        void DecreasingSort();
        void GuaranteeRotation();

    private:
        void QLStep(int first, int last);

        vec3 mDiag{0}, mSubd{0};
        bool mIsRotation = true;
    };

    /// Without weights every point counts the same. False without points, or when there are not as many weights as
    /// points.
    static bool ComputeBestFitPlane(std::span<const engine::vec3> points, std::span<const float> weights,
                                    engine::vec4& plane);

    // Small helpers for tools that place what they have fitted.
    static void fm_identity(mat4& matrix) { matrix = mat4(1); }
    static void fm_matrixMultiply(const mat4& a, const mat4& b, mat4& r) { r = a * b; }
    static void fm_getTranslation(const mat4& matrix, vec3& t) { t = matrix[3]; }
    static void fm_setTranslation(mat4& matrix, const vec3& t) { matrix[3] = {t, matrix[3].w}; }
    static void fm_rotate(const mat4& matrix, const vec3& v, vec3& t) { t = matrix * vec4(v, 0); }
    static void fm_transform(const mat4& matrix, const vec3& v, vec3& t) { t = matrix * vec4(v, 1); }
    /// Undoes a matrix that only turns and moves.
    static void fm_inverseRT(const mat4& matrix, const vec3& p, vec3& t) { t = vec4(p - vec3(matrix[3]), 0) * matrix; }
    static void fm_quatToMatrix(const quat& rotation, mat4& matrix) { matrix = glm::mat4_cast(rotation); }
    static void fm_matrixToQuat(const mat4& matrix, quat& q) { q = engine::LookRotation(matrix[2], matrix[1]); }
    static vec3 fm_cross(const vec3& a, const vec3& b) { return glm::cross(a, b); }
    static float fm_dot(const vec3& a, const vec3& b) { return glm::dot(a, b); }
    /// The shortest turn from one unit vector to another; half a turn about any axis for opposite ones.
    static void fm_rotationArc(const vec3& a, const vec3& b, quat& rotation) { rotation = quat(a, b); }
    // These turn the y axis into the plane's normal. The matrix also moves the origin onto the plane; `point` lies on
    // the opposite side of the origin, as far away.
    static void fm_planeToMatrix(const vec4& plane, mat4& matrix);
    static void fm_planeToQuat(const vec4& plane, quat& rotation, vec3& point);
    // Angles are in radians: roll about x, then pitch about y, then yaw about z.
    static void fm_eulerToQuat(const vec3& angles, quat& rotation) { rotation = quat(angles); }
    static void fm_eulerToQuat(float roll, float pitch, float yaw, quat& q) { fm_eulerToQuat({roll, pitch, yaw}, q); }
    static void fm_eulerMatrix(float roll, float pitch, float yaw, mat4& matrix);
};
