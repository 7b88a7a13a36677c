/*
 * Registers the MediaPlayer component, which has no behaviour, only fields.
 */
#include "engine/video/mediaplayer.h"

namespace engine
{

namespace
{

const auto mediaPlayerType = Register<MediaPlayer>("MediaPlayer");

} // namespace

} // namespace engine
