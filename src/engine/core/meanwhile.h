#pragma once

#include <utility>

/// Gives a variable another value until the end of the scope, then puts the old value back.
template <class T>
class Meanwhile
{
public:
    Meanwhile(T& variable, T value) : mVariable(variable), mBefore(std::exchange(variable, value)) {}
    Meanwhile(const Meanwhile&) = delete;
    Meanwhile& operator=(const Meanwhile&) = delete;
    ~Meanwhile() { mVariable = mBefore; }

private:
    T& mVariable;
    T mBefore;
};
