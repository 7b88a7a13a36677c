/*
 * Encodes a text and writes it to a little-endian stream, with UTF-8 for an empty charset and
 * failures rethrown as std::runtime_error.
 */
#include "net/octets/octetsstreamle.h"

namespace YELK::Common
{

OctetsStreamLE& OctetsStreamLE::marshal(std::string_view text, const std::string& charset)
try
{
    return marshal(Raw(engine::Encode(text, charset.empty() ? "UTF-8" : charset)));
}
catch (const std::exception& exception)
{
    throw std::runtime_error(exception.what());
}

} // namespace YELK::Common
