/*
 * Writes a buffer or a marshallable object into an OctetsStream, copying the bytes first when the
 * stream is given itself.
 */
#include "net/octets/octetsstream.h"

namespace YELK::Common
{

OctetsStream& OctetsStream::marshal(const Octets& octets)
{
    if (&octets == this)
        return marshal(View(octets.get_bytes())); // writing may move the storage
    return marshal(octets.Valid());
}

OctetsStream& OctetsStream::marshal(const engine::Counted& object)
{
    // Tested first, so an object that is also a Marshal is written as a buffer.
    if (const auto* octets = dynamic_cast<const Octets*>(&object))
        return marshal(*octets);
    if (const auto* marshalled = dynamic_cast<const Marshal*>(&object))
        return marshal(*marshalled);
    return *this;
}

} // namespace YELK::Common
