#pragma once

#include <algorithm>
#include <optional>
#include <vector>

/// A matrix of any size, stored row by row.
class Matrix
{
public:
    Matrix() : Matrix(1, 1) {}
    Matrix(int rows, int cols) { Init(rows, cols); }
    Matrix(int rows, int cols, const std::vector<double>& data) : Matrix(rows, cols) { SetData(data); }

    int RowNum() const { return mRowNum; }
    int ColNum() const { return mColNum; }
    const std::vector<double>& LstData() const { return mLstData; }
    // Each of these sets one of the three and leaves the other two as they are.
    void RowNum(int value) { mRowNum = std::max(value, 0); }
    void ColNum(int value) { mColNum = std::max(value, 0); }
    void LstData(std::vector<double> value) { mLstData = std::move(value); }

    /// Sets the size and fills the matrix with zeros. False for negative sizes.
    bool Init(int rows, int cols);
    bool MakeUnitMatrix(int size);
    /// Fills the matrix row by row. Numbers that do not fit are ignored.
    void SetData(const std::vector<double>& data);

    // An element outside the matrix reads as 0 and cannot be written.
    double GetElement(int row, int col) const;
    bool SetElement(int row, int col, double value);
    std::vector<double> GetRowVector(int row) const;
    std::vector<double> GetColVector(int col) const;

    Matrix Transpose() const;
    bool operator==(const Matrix&) const = default;

    /// The product of the complex matrices AR + i AI and BR + i BI. False, and nothing written, when they don't fit.
    static bool CMul(const Matrix& AR, const Matrix& AI, const Matrix& BR, const Matrix& BI, Matrix& CR, Matrix& CI);

private:
    bool Has(int row, int col) const;

    int mRowNum = 0, mColNum = 0;
    std::vector<double> mLstData;
};

// Nothing when the sizes differ.
std::optional<Matrix> operator+(const Matrix& a, const Matrix& b);
std::optional<Matrix> operator-(const Matrix& a, const Matrix& b);
Matrix operator*(const Matrix& matrix, double factor);
inline Matrix operator*(double factor, const Matrix& matrix)
{
    return matrix * factor;
}

/// A system of linear equations: each has a row of coefficients and a constant.
class LEquations
{
public:
    LEquations() = default;
    LEquations(const Matrix& coef, const Matrix& constants) { Init(coef, constants); }

    /// Sets the equations. False, and no change, unless there is one constant for each row.
    bool Init(const Matrix& coef, const Matrix& constants);

    const Matrix& MtxCoef() const { return mMtxCoef; }
    const Matrix& MtxConst() const { return mMtxConst; }
    void MtxCoef(const Matrix& value) { mMtxCoef = value; }
    void MtxConst(const Matrix& value) { mMtxConst = value; }
    int GetNumEquations() const { return mMtxCoef.RowNum(); }
    int GetNumUnknowns() const { return mMtxCoef.ColNum(); }

    /// Solves the equations. False unless there is exactly one solution.
    bool GetRootsetGauss(Matrix& result) const;

private:
    Matrix mMtxCoef{0, 0}, mMtxConst{0, 0};
};
