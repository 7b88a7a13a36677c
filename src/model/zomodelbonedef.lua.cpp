/*
 * Offers two enumerations to scripts by name, through constants constructed during static
 * initialisation.
 */
#include "model/zomodelbonedef.h"
#include "model/modeltypes.h"
#include "script/class.h"

namespace
{

const script::Enumeration<BONE_DEFINE_ID> boneIdsOffered("BONE_DEFINE_ID");
const script::Enumeration<ZoModelSkinSetType> skinSetTypesOffered("ZoModelSkinSetType");

} // namespace
