#version 330
// The interface: corners come in shares of the window, from -1 to 1.
in vec2 vertexPosition;
in vec2 vertexTexCoord;
in vec4 vertexColor;

out vec2 at;
out vec4 tint;

void main()
{
    at = vertexTexCoord;
    tint = vertexColor;
    gl_Position = vec4(vertexPosition, 0.0, 1.0);
}
