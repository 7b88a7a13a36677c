[vertex]
// For a pass over a whole target: its fragment part gets `in vec2 at`, from 0 to 1.
out vec2 at;
void main()
{
    at = Coordinates;
    gl_Position = ToClip(WorldPosition());
}
