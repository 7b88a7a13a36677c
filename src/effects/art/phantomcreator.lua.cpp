/*
 * Makes PhantomCreator usable from scripts: they get its timing and colour settings, the call that
 * sets them together and the one that renews its renderers, but not the handling of single
 * afterimages.
 */
#include "effects/art/phantomcreator.h"

#include "script/class.h"

namespace
{

void DescribePhantomCreator(script::Members<PhantomCreator>& c)
{
    c.Field("interval", &PhantomCreator::interval);
    c.Field("lifeCycle", &PhantomCreator::lifeCycle);
    c.Field("startColor", &PhantomCreator::startColor);
    c.Field("endColor", &PhantomCreator::endColor);
    c.Operation("InitPhantomCreator", &PhantomCreator::InitPhantomCreator);
    c.Operation("UpdateRenderers", &PhantomCreator::UpdateRenderers);
}
const script::Class<PhantomCreator> phantomCreatorClass("PhantomCreator", DescribePhantomCreator);

} // namespace
