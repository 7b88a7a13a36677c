/*
 * Fits a plane to points: it finds their weighted centre, gathers the spread around it in a
 * symmetric matrix and takes the direction of least spread as the normal. Eigen works in place:
 * Tridiagonal swaps the matrix for a basis, QLAlgorithm turns that basis while the entries beside
 * the diagonal shrink, and the last two steps order the columns and fix their handedness. These
 * steps share the diagonal, the entries beside it and the handedness flag, so their order matters.
 * The other functions turn planes and angles into rotations and matrices.
 */
#include "world/geometry/bestfit.h"

#include <cmath>
#include <utility>

using engine::vec3;

bool BestFit::ComputeBestFitPlane(std::span<const vec3> points, std::span<const float> weights, engine::vec4& plane)
{
    if (points.empty() || (!weights.empty() && weights.size() != points.size()))
        return false;
    const auto weight = [&](std::size_t i) { return weights.empty() ? 1.0f : weights[i]; };

    vec3 centre(0);
    float sum = 0;
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        centre += points[i] * weight(i);
        sum += weight(i);
    }
    // Weights can all be zero or cancel out, which would make the next step divide by zero.
    if (sum == 0)
        return false;
    centre /= sum;

    Eigen spread;
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        const vec3 difference = (points[i] - centre) * weight(i);
        for (int row = 0; row < 3; ++row)
            for (int col = 0; col < 3; ++col)
                spread.Elements(row, col) += difference[row] * difference[col] / sum;
    }

    // The normal is the direction in which the points spread least.
    spread.DecrSortEigenStuff();
    const vec3 normal = spread.Elements.GetColumn(2);
    // Puts the centre on the plane: with normal (0, 1, 0) and a centre at height 3, d is -3.
    plane = {normal, -glm::dot(normal, centre)};
    return true;
}

void BestFit::fm_planeToQuat(const vec4& plane, quat& rotation, vec3& point)
{
    fm_rotationArc({0, 1, 0}, plane, rotation);
    // For the plane y = 3, w is -3 and the point is (0, -3, 0); fm_planeToMatrix negates it to
    // reach the plane.
    point = rotation * vec3(0, plane.w, 0);
}

void BestFit::fm_planeToMatrix(const vec4& plane, mat4& matrix)
{
    quat rotation;
    vec3 opposite;
    fm_planeToQuat(plane, rotation, opposite);
    fm_quatToMatrix(rotation, matrix);
    // fm_quatToMatrix overwrites the whole matrix, so the translation has to follow it.
    fm_setTranslation(matrix, -opposite);
}

void BestFit::fm_eulerMatrix(float roll, float pitch, float yaw, mat4& matrix)
{
    quat rotation;
    fm_eulerToQuat(roll, pitch, yaw, rotation);
    fm_quatToMatrix(rotation, matrix);
}

void BestFit::Eigen::DecrSortEigenStuff()
{
    Tridiagonal();
    QLAlgorithm();
    DecreasingSort();
    GuaranteeRotation();
}

/// One reflection clears the corners of the matrix.
void BestFit::Eigen::Tridiagonal()
{
    const Matrix3x3 m = std::exchange(Elements, Matrix3x3::Identity());
    mDiag = {m(0, 0), m(1, 1), m(2, 2)};
    mSubd = {m(0, 1), m(1, 2), 0};
    mIsRotation = m(0, 2) == 0;
    if (mIsRotation)
        return;
    // m(0, 2) is not zero here, so neither is the length. Entries 3 and 4 give length 5, u 0.6 and
    // v 0.8; the 5 then stands alone beside the first diagonal entry.
    const float length = std::hypot(m(0, 1), m(0, 2)), u = m(0, 1) / length, v = m(0, 2) / length;
    const float q = 2 * u * m(1, 2) + v * (m(2, 2) - m(1, 1));
    mDiag += vec3(0, v * q, -v * q);
    mSubd = {length, m(1, 2) - u * q, 0};
    Elements = Matrix3x3({1, 0, 0, 0, u, v, 0, v, -u});
}

bool BestFit::Eigen::QLAlgorithm()
{
    constexpr int MOST_STEPS = 32;
    const auto isNegligible = [this](int i)
    {
        const float beside = std::abs(mDiag[i]) + std::abs(mDiag[i + 1]);
        // True when the entry is too small to change the float sum of its two diagonal neighbours,
        // so the limit follows the size of the numbers.
        return std::abs(mSubd[i]) + beside == beside;
    };
    for (int first = 0; first < 2; ++first)
        for (int steps = 0; !isNegligible(first); ++steps)
        {
            if (steps == MOST_STEPS)
                return false;
            QLStep(first, first == 0 && !isNegligible(1) ? 2 : first + 1);
        }
    return true;
}

/// Turns the block between two rows, with a shift, so that its first entry beside the diagonal shrinks.
void BestFit::Eigen::QLStep(int first, int last)
{
    float g = (mDiag[first + 1] - mDiag[first]) / (2 * mSubd[first]);
    // Giving the root the sign of g keeps the divisor at least 1 in size.
    g = mDiag[last] - mDiag[first] + mSubd[first] / (g + std::copysign(std::hypot(g, 1.0f), g));
    float sine = 1, cosine = 1, shift = 0;
    for (int i = last - 1; i >= first; --i)
    {
        const float f = sine * mSubd[i], b = cosine * mSubd[i], length = std::hypot(f, g);
        mSubd[i + 1] = length;
        sine = length > 0 ? f / length : 0;
        cosine = length > 0 ? g / length : 1;
        g = mDiag[i + 1] - shift;
        const float r = (mDiag[i] - g) * sine + 2 * b * cosine;
        shift = sine * r;
        mDiag[i + 1] = g + shift;
        g = cosine * r - b;
        for (int row = 0; row < 3; ++row)
        {
            const float left = Elements(row, i), right = Elements(row, i + 1);
            Elements(row, i) = cosine * left - sine * right;
            Elements(row, i + 1) = sine * left + cosine * right;
        }
    }
    mDiag[first] -= shift;
    mSubd[first] = g;
    // With `last` 1 this entry was already negligible; with 2 it is spare room for the loop's
    // first write.
    mSubd[last] = 0;
}

void BestFit::Eigen::DecreasingSort()
{
    for (int place = 0; place < 2; ++place)
    {
        int largest = place;
        for (int i = place + 1; i < 3; ++i)
            if (mDiag[i] > mDiag[largest])
                largest = i;
        if (largest == place)
            continue;
        std::swap(mDiag[place], mDiag[largest]);
        for (int row = 0; row < 3; ++row)
            std::swap(Elements(row, place), Elements(row, largest));
        // Swapping two columns mirrors the basis. Values 1, 5, 3 take two swaps to become 5, 3, 1,
        // so the flag ends where it began.
        mIsRotation = !mIsRotation;
    }
}

void BestFit::Eigen::GuaranteeRotation()
{
    // A negated eigenvector is still one, and column 2, which becomes the plane's normal, stays
    // untouched.
    if (!std::exchange(mIsRotation, true))
        for (int row = 0; row < 3; ++row)
            Elements(row, 0) = -Elements(row, 0);
}
