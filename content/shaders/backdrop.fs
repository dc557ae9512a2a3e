#version 330
// Far away, and without light of its own: skies.
in vec3 paint;
out vec4 finalColor;

void main()
{
    finalColor = vec4(paint, 1.0);
}
