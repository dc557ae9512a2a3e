using Rig;

// dotnet run -c Release --project tests/rig -- --players 80 --seconds 60; Settings.cs lists the other options.
return args switch
{
    [PlayerProcess.command, ..] => PlayerProcess.Run(args[1..]),
    [Attack.command, ..] => Attack.Run(args[1..]),
    _ => Match.Run(Settings.Read(args)),
};
