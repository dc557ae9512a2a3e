using Bench;

// dotnet run -c Release --project tests/bench -- SUBJECT...; without a subject all run.
(string name, Action run)[] subjects =
[
    ("engine", EngineBench.Run),
    ("physics", PhysicsBench.Run),
    ("bits", BitsBench.Run),
    ("sheets", SheetBench.Run),
    ("draw", DrawBench.Run),
    ("crowd", DrawBench.RunCrowd),
    ("arena", ArenaBench.Run),
    ("garden", DrawBench.RunGarden),
    ("ui", TweenBench.Run),
    ("screen", ScreenBench.Run),
    ("pages", PagesBench.Run),
    ("network", NetworkBench.Run),
    ("match", MatchBench.Run),
    ("duels", DuelBench.Run),
    ("stars", StarsBench.Run),
    ("tanks", TankBench.Run),
    ("play", PlayBench.Run),
    ("hud", HudBench.Run),
    ("matches", MatchesBench.Run),
    ("start", StartBench.Run),
    ("backend", BackendBench.Run),
];

foreach (var (name, run) in subjects)
    if (args.Length == 0 || args.Contains(name))
    {
        Engine.Frame.Reset(); // clears the objects of the previous benchmark
        Console.WriteLine(name);
        run();
    }
