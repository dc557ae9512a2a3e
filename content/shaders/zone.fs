#version 330
in vec2 place;
in float strength;

uniform vec4 _Color = vec4(1.0, 0.275, 0.345, 0.3);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);   // z: how far the stripes have moved
uniform float _FlashValue = 0.0;
uniform float _Stripes = 0.5;                          // how much more the slanting stripes show

out vec4 finalColor;

void main()
{
    float slant = fract((place.x - place.y) * 0.47 * _MainTex_ST.x - _MainTex_ST.z);
    float stripe = smoothstep(0.0, 0.04, slant) * (1.0 - smoothstep(0.30, 0.34, slant));
    float alpha = _Color.a * (1.0 + _Stripes * stripe) * (1.0 + 0.6 * _FlashValue);
    finalColor = vec4(mix(_Color.rgb, vec3(1.0), 0.25 * _FlashValue), min(alpha * strength, 1.0));
}
