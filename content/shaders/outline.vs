#version 330
// Grows the model along its smoothed normals by a fixed number of pixels.
in vec3 vertexPosition;
in vec4 vertexTangent;    // smoothed normal
uniform mat4 mvp;
uniform vec2 perPixel;    // 1 / picture size
uniform float _OutlineWidth = 2.0;   // pixels of a picture 720 high

void main()
{
    vec4 at = mvp * vec4(vertexPosition, 1.0);
    vec2 way = (mvp * vec4(vertexTangent.xyz, 0.0)).xy;
    vec2 width = vec2(perPixel.x / perPixel.y, 1.0) * _OutlineWidth / 360.0;
    at.xy += normalize(way + vec2(1e-5)) * width * at.w;
    gl_Position = at;
}
