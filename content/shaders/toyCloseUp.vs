#version 330
// Models seen from near, in menus.
in vec3 vertexPosition;
in vec2 vertexTexCoord;   // x: paint slot, y: how much the part shines by itself
in vec3 vertexNormal;
in vec4 vertexColor;      // rgb: shade of the paint (0.5 = as it is), a: baked darkening

uniform mat4 mvp;
uniform mat4 matModel;
uniform vec3 paints[8];

out vec4 placeAo;
out vec4 normalEmit;
flat out vec3 paint;

void main()
{
    vec4 world = matModel * vec4(vertexPosition, 1.0);
    placeAo = vec4(world.xyz, vertexColor.a);
    normalEmit = vec4(mat3(matModel) * vertexNormal, vertexTexCoord.y);
    paint = paints[int(vertexTexCoord.x + 0.5)] * vertexColor.rgb * 2.008;
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
