#version 330
in vec2 place;
in float strength;

uniform vec4 _Color = vec4(1.0, 0.275, 0.345, 0.3);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);   // z: how far the stripes have moved
uniform float _FlashValue = 0.0;
uniform float _Stripes = 0.5;                          // how much more the slanting stripes show

uniform float _Glow = 0.0;                             // for edges: bright, and hardly see-through

out vec4 finalColor;

void main()
{
    float slant = fract((place.x - place.y) * 0.47 * _MainTex_ST.x - _MainTex_ST.z);
    float stripe = smoothstep(0.0, 0.04, slant) * (1.0 - smoothstep(0.30, 0.34, slant));
    float alpha = _Color.a * (1.0 + _Stripes * stripe) * (1.0 + 0.6 * _FlashValue);
    vec3 color = mix(_Color.rgb, vec3(1.0), 0.25 * _FlashValue);
    finalColor = vec4(mix(color, vec3(1.0, 0.43, 0.47), 0.7 * _Glow), min(mix(alpha, 1.0, 0.9 * _Glow) * strength, 1.0));
}
