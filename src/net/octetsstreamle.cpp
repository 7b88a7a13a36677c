/*
 * Converts a text to the named charset and writes it to a little-endian stream, rethrowing
 * failures as std::runtime_error.
 */
#include "net/octetsstreamle.h"

#include "engine/core/encoding.h"

namespace YELK::Common
{

OctetsStreamLE& OctetsStreamLE::marshal(std::string_view text, const std::string& charset)
try
{
    return marshal(View(engine::ToEncoding(text, charset)));
}
catch (const std::exception& exception)
{
    throw std::runtime_error(exception.what());
}

} // namespace YELK::Common
