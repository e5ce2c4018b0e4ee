/** Examples for programs that speak to the agent server without MCP. */
export function writeHttpSnippet(port: number, token: string): string {
  const base = `http://127.0.0.1:${port}/api/v1`;
  return `# The practice engine opens no port and this token is made up: the calls work once the real engine runs
# and the examples are copied again.

# curl
curl -H "Authorization: Bearer ${token}" ${base}/tools
curl -X POST ${base}/tools/search_markets \\
  -H "Authorization: Bearer ${token}" \\
  -H "Content-Type: application/json" \\
  -d '{"query": "inflation"}'

# Python
import json
import urllib.request

request = urllib.request.Request(
    "${base}/tools/search_markets",
    data=json.dumps({"query": "inflation"}).encode(),
    headers={"Authorization": "Bearer ${token}", "Content-Type": "application/json"},
)
print(json.load(urllib.request.urlopen(request)))
`;
}
