#pragma once

#include "engine/core/counted.h"
#include "script/octetbytes.h"

#include <exception>

namespace YELK::Common
{

class OctetsStream;

/// The base of objects that can write themselves into a stream and read themselves back.
class Marshal : public engine::Counted
{
public:
    virtual OctetsStream& marshal(OctetsStream& stream) const = 0;
    virtual OctetsStream& unmarshal(OctetsStream& stream) = 0;
};

class MarshalData : public Marshal
{
public:
    virtual engine::Ref<MarshalData> Clone() const = 0;
};

/// Thrown when a read finds too few bytes. Whoever cuts frames then knows that the rest has yet to come.
struct MarshalException : std::exception
{
    const char* what() const noexcept override { return "MarshalException"; }
};

/// Changes numbers between the machine's byte order and the network's. The client itself uses script/octetbytes.h.
class ByteOrder
{
public:
    static std::uint16_t byteorder_16(std::uint16_t value) { return InOrder(value); }
    static std::uint32_t byteorder_32(std::uint32_t value) { return InOrder(value); }
    static std::uint64_t byteorder_64(std::uint64_t value) { return InOrder(value); }

private:
    template <class T>
    static T InOrder(T value)
    {
        return std::endian::native == std::endian::little ? script::SwapBytes(value) : value;
    }
};

} // namespace YELK::Common
