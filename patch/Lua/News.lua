-- ./play lays the folder patch/ over content/ and serves that as the next version.

return {version = 2, text = "This script came with the patch."}
