#version 330
#pragma vertices belt
in vec3 place;
in vec3 sunPlace;
in vec2 mapPlace;
in vec2 along;            // y: 0..1 along the fuse

uniform vec4 _Color = vec4(0.95, 0.88, 0.72, 1.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);   // z: from 0, whole, to -0.5, burnt

out vec4 finalColor;

void main()
{
    float burnt = -2.0 * _MainTex_ST.z;
    float left = along.y - burnt;
    float twist = 0.85 + 0.15 * step(0.5, fract(along.y * 24.0 + along.x));
    vec3 color = mix(vec3(0.14, 0.15, 0.22), _Color.rgb * twist, step(0.0, left));
    float spark = step(0.001, burnt) * (1.0 - step(1.0, burnt)) * (1.0 - smoothstep(0.0, 0.07, abs(left)));
    finalColor = vec4(mix(color, vec3(1.0, 0.72, 0.25), spark), 1.0);
}
