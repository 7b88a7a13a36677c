# The sprite tells these, so that `inSprite` runs from 0 to 1 across it.
vector  _VertTrans 0 0 1 1
vector  PanelToLocalMatrixRow0 1 0 0 0
vector  PanelToLocalMatrixRow1 0 1 0 0
