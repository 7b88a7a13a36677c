/*
 * Stores matrices of doubles as one row-by-row list and solves linear systems with them. Init sets
 * the size and the list together, while the setters in the class can change one without the other,
 * so element access checks against both. LEquations keeps coefficients and constants apart and
 * joins them into working rows only while it solves, so its own matrices stay unchanged.
 */
#include "world/geometry/matrix.h"

#include <algorithm>
#include <cmath>
#include <utility>

bool Matrix::Init(int rows, int cols)
{
    if (rows < 0 || cols < 0)
        return false;
    mRowNum = rows;
    mColNum = cols;
    // The cast comes before the multiplication, so the number of elements is computed as
    // std::size_t and not as int.
    mLstData.assign(static_cast<std::size_t>(rows) * cols, 0);
    return true;
}

bool Matrix::MakeUnitMatrix(int size)
{
    if (!Init(size, size))
        return false;
    for (int i = 0; i < size; ++i)
        SetElement(i, i, 1);
    return true;
}

void Matrix::SetData(const std::vector<double>& data)
{
    std::copy_n(data.begin(), std::min(data.size(), mLstData.size()), mLstData.begin());
}

bool Matrix::Has(int row, int col) const
{
    // The last test covers a list that is shorter than the two counts promise. In a 2 x 3 matrix
    // element (1, 2) has the index 2 + 1 * 3 = 5, so it needs six stored numbers.
    return row >= 0 && row < mRowNum && col >= 0 && col < mColNum &&
           col + static_cast<std::size_t>(row) * mColNum < mLstData.size();
}

double Matrix::GetElement(int row, int col) const
{
    return Has(row, col) ? mLstData[col + static_cast<std::size_t>(row) * mColNum] : 0;
}

bool Matrix::SetElement(int row, int col, double value)
{
    if (!Has(row, col))
        return false;
    mLstData[col + static_cast<std::size_t>(row) * mColNum] = value;
    return true;
}

std::vector<double> Matrix::GetRowVector(int row) const
{
    std::vector<double> elements(mColNum);
    for (int col = 0; col < mColNum; ++col)
        elements[col] = GetElement(row, col);
    return elements;
}

std::vector<double> Matrix::GetColVector(int col) const
{
    return Transpose().GetRowVector(col);
}

Matrix Matrix::Transpose() const
{
    Matrix turned(mColNum, mRowNum);
    for (int row = 0; row < mRowNum; ++row)
        for (int col = 0; col < mColNum; ++col)
            turned.SetElement(col, row, GetElement(row, col));
    return turned;
}

bool Matrix::CMul(const Matrix& AR, const Matrix& AI, const Matrix& BR, const Matrix& BI, Matrix& CR, Matrix& CI)
{
    if (AR.mRowNum != AI.mRowNum || AR.mColNum != AI.mColNum || BR.mRowNum != BI.mRowNum || BR.mColNum != BI.mColNum ||
        AR.mColNum != BR.mRowNum)
        return false;
    // The results are gathered in new matrices, so CR and CI may be the same objects as the
    // inputs.
    Matrix real(AR.mRowNum, BR.mColNum), imaginary = real;
    for (int row = 0; row < real.mRowNum; ++row)
        for (int col = 0; col < real.mColNum; ++col)
        {
            double r = 0, i = 0;
            for (int k = 0; k < AR.mColNum; ++k)
            {
                const double ar = AR.GetElement(row, k), ai = AI.GetElement(row, k);
                const double br = BR.GetElement(k, col), bi = BI.GetElement(k, col);
                r += ar * br - ai * bi;
                i += ar * bi + ai * br;
            }
            real.SetElement(row, col, r);
            imaginary.SetElement(row, col, i);
        }
    CR = std::move(real);
    CI = std::move(imaginary);
    return true;
}

namespace
{

std::optional<Matrix> Combined(const Matrix& a, const Matrix& b, double sign)
{
    if (a.RowNum() != b.RowNum() || a.ColNum() != b.ColNum())
        return std::nullopt;
    std::vector<double> data = a.LstData();
    // The lists can differ in length although the sizes match; elements that b lacks count as 0.
    for (std::size_t i = 0; i < std::min(data.size(), b.LstData().size()); ++i)
        data[i] += sign * b.LstData()[i];
    return Matrix(a.RowNum(), a.ColNum(), data);
}

} // namespace

std::optional<Matrix> operator+(const Matrix& a, const Matrix& b)
{
    return Combined(a, b, 1);
}

std::optional<Matrix> operator-(const Matrix& a, const Matrix& b)
{
    return Combined(a, b, -1);
}

Matrix operator*(const Matrix& matrix, double factor)
{
    std::vector<double> data = matrix.LstData();
    for (double& element : data)
        element *= factor;
    return {matrix.RowNum(), matrix.ColNum(), data};
}

bool LEquations::Init(const Matrix& coef, const Matrix& constants)
{
    if (coef.RowNum() != constants.RowNum())
        return false;
    mMtxCoef = coef;
    mMtxConst = constants;
    return true;
}

bool LEquations::GetRootsetGauss(Matrix& result) const
{
    const int n = GetNumUnknowns();
    if (n == 0 || GetNumEquations() != n)
        return false;
    std::vector<std::vector<double>> rows; // the constant is the last element
    for (int i = 0; i < n; ++i)
    {
        rows.push_back(mMtxCoef.GetRowVector(i));
        rows.back().push_back(mMtxConst.GetElement(i, 0));
    }

    std::vector<int> unknowns(n); // which one stands in a column
    for (int i = 0; i < n; ++i)
        unknowns[i] = i;
    for (int k = 0; k < n; ++k)
    {
        // The largest element as pivot keeps the factors for the rows below it within -1 to 1,
        // which limits rounding errors.
        int row = k, col = k; // of the largest element left
        for (int i = k; i < n; ++i)
            for (int j = k; j < n; ++j)
                if (std::abs(rows[i][j]) > std::abs(rows[row][col]))
                    row = i, col = j;
        // Everything left is 0, so there is no solution or more than one.
        if (rows[row][col] == 0)
            return false;
        std::swap(rows[k], rows[row]);
        // Swapping columns reorders the unknowns, so their new order is recorded for writing the
        // results.
        std::swap(unknowns[k], unknowns[col]);
        for (auto& each : rows)
            std::swap(each[k], each[col]);
        // Clears column k above the pivot as well as below it, so no back substitution is needed.
        for (int i = 0; i < n; ++i)
            if (const double factor = rows[i][k] / rows[k][k]; i != k)
                for (int j = k; j <= n; ++j)
                    rows[i][j] -= factor * rows[k][j];
    }

    result.Init(n, 1);
    // For x + 2y = 5 and 3x + 4y = 11 the rows end as 4y = 8 and -0.5x = -0.5 with unknowns {1,
    // 0}, so 2 goes to element 1 and 1 to element 0.
    for (int k = 0; k < n; ++k)
        result.SetElement(unknowns[k], 0, rows[k][n] / rows[k][k]);
    return true;
}
