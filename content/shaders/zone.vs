#version 330
// Tinted areas that lie on the floor, and glowing bands round them.
in vec3 vertexPosition;
in vec4 vertexColor;      // a: how much of the tint shows

uniform mat4 mvp;
uniform mat4 matModel;

out vec2 place;
out float strength;

void main()
{
    place = (matModel * vec4(vertexPosition, 1.0)).xy;
    strength = vertexColor.a;
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
