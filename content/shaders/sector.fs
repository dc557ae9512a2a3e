#version 330
#pragma vertices zone
// The floor of a closing sector has the stripes of a barrier; that of a closed one burns.
in vec2 place;

uniform sampler2D grain;
uniform float time;

uniform vec4 _Color = vec4(0.78, 0.13, 0.18, 0.9);
uniform float _Closed = 1.0;         // 0: closing. In between its stripes widen, until at 1 it burns
uniform float _FlashValue = 0.0;
uniform float _Edge = 0.0;           // 1 for the band along its border, which only a closing sector has

out vec4 finalColor;

vec4 getWarning()
{
    float slant = fract((place.x - place.y) * mix(0.3, 0.9, _Edge));
    float width = mix(mix(0.3, 1.05, _Closed), 0.5, _Edge);
    float stripe = smoothstep(0.0, 0.03, slant) * (1.0 - smoothstep(width - 0.03, width, slant));
    vec3 color = mix(vec3(0.078, 0.09, 0.184), mix(_Color.rgb, vec3(1.0, 0.93, 0.8), 0.5 * _FlashValue), stripe);
    return vec4(color, max(mix(0.35, _Color.a, stripe), _Edge));
}

vec4 getFire()
{
    float heat = texture(grain, place * 0.06 + vec2(time * 0.006, time * -0.009)).b;
    float crack = 1.0 - smoothstep(0.0, 0.28, abs(fract(heat * 6.0 - time * 0.06) - 0.5));
    vec3 color = mix(vec3(0.13, 0.05, 0.10), _Color.rgb, 0.25 + 0.75 * crack);
    color = mix(color, vec3(1.0, 0.60, 0.22), crack * crack * crack);
    return vec4(color, _Color.a * (1.0 - _Edge));
}

void main()
{
    finalColor = _Closed < 1.0 ? getWarning() : getFire();
}
